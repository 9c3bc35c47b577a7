import { useWebUpdate } from "@/client/core/updates/web-update";
import { ReleaseCandidateBadge } from "./release-candidate-badge";
import { WebUpdateButton } from "./web-update-button";

/** The way to a newer build of the pages, in the navigation rail of a browser. */
export function WebUpdateRailButton() {
  const { availableVersion, isReleaseCandidate } = useWebUpdate();
  if (availableVersion === null) return isReleaseCandidate ? <ReleaseCandidateBadge /> : null;
  return <WebUpdateButton side="right" analyticsId="navigation-rail-reload-update" />;
}
