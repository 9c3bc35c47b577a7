import { Navigate, Outlet } from "@tanstack/react-router";
import { useFeaturesConfig, useFeaturesVerifiedForUser } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { env } from "@/shared/env/page-env";

/** Keeps the staff pages to staff. Development builds show them to everybody. */
export function StaffRouteGuard() {
  const { user, isLoading } = useSession();
  // Switches of last time would turn away those who have become staff since.
  const isVerified = useFeaturesVerifiedForUser(user?.id);
  const { features } = useFeaturesConfig();
  if (!env.PROD) return <Outlet />;
  if (!user) return isLoading ? null : <Navigate to="/" />;
  if (!isVerified) return null;
  return features.staff === true ? <Outlet /> : <Navigate to="/" />;
}
