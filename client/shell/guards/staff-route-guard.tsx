import { Navigate, Outlet } from "@tanstack/react-router";
import { useUserFeatures } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { env } from "@/shared/env/page-env";

/** Keeps the staff pages to staff. Development builds show them to everybody. */
export function StaffRouteGuard() {
  const { user, isLoading } = useSession();
  const features = useUserFeatures();
  if (!env.PROD) return <Outlet />;
  if (!user) return isLoading ? null : <Navigate to="/" />;
  if (!features) return null;
  return features.staff === true ? <Outlet /> : <Navigate to="/" />;
}
