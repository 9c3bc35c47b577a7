import { Outlet } from "@tanstack/react-router";
import { useFeaturesVerifiedForUser, useUserFeatures } from "@/client/core/features/features-store";
import { Redirect } from "@/client/core/navigation/redirect";
import { useSession } from "@/client/core/session/session";
import { FullPageLoader } from "@/client/shell/session/full-page-loader";
import { env } from "@/shared/env/page-env";

/** Keeps the staff pages to staff. Development builds show them to everybody. */
export function StaffRouteGuard() {
  const { user, isLoading } = useSession();
  const isVerified = useFeaturesVerifiedForUser(user?.id);
  const features = useUserFeatures();
  if (!env.PROD) return <Outlet />;
  if (!user) return isLoading ? <FullPageLoader /> : <Redirect to="/" replace />;
  if (features?.staff === true) return <Outlet />;
  // Switches of last time would turn away those who have become staff since.
  return isVerified ? <Redirect to="/" replace /> : <FullPageLoader />;
}
