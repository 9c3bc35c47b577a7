import { useWebUpdate } from "@/client/core/updates/web-update";
import { ReleaseCandidateBadge } from "./release-candidate-badge";
import { WebUpdateButton } from "./web-update-button";

/**
 * What people should know of their build, beside the workspace's name: where there is neither rail nor top bar, in a
 * browser. A closed toast would be the only word of an update otherwise.
 */
export function WorkspaceStatusIndicators() {
  return (
    <>
      <ReleaseCandidateMark />
      <WebUpdateButton analyticsId="sidebar-reload-update" />
    </>
  );
}

function ReleaseCandidateMark() {
  const { isReleaseCandidate } = useWebUpdate();
  return isReleaseCandidate && <ReleaseCandidateBadge />;
}
