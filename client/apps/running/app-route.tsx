/*
 * Takes the app id from the route and shows that app's preview, with the fetched name going to
 * both the page title and the preview.
 */
import { useParams } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppPreview } from "./app-preview";
import { useAppRuntimeState } from "./app-runtime-state";

/** The page of one app. */
export function AppRoute() {
  const { appId } = useParams({ from: "/_authenticated-route/apps/$appId" });
  const { data } = useAppRuntimeState(appId);
  // Until a name has arrived, the title is "App".
  usePageTitle(data?.name ?? "App");
  return <AppPreview appId={appId} name={data?.name} showPinButton />;
}
