import { useUserFeatures } from "@/client/core/features/features-store";
import { Redirect } from "@/client/core/navigation/redirect";
import { AppsPage } from "./apps-page";

/** The apps page, for those who have apps. */
export function AppsRoute() {
  const features = useUserFeatures();
  if (!features) return null;
  return features.data_stores === true ? <AppsPage /> : <Redirect to="/home" replace />;
}
