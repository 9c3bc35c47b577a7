import { PullRequestsList } from "@/client/spaces/pull-requests/pull-requests-list";
import type { SpaceKey } from "@/client/things/connection/space-keys";

interface SpaceViewProps {
  readonly spaceKey: SpaceKey;
  /** False while it waits behind another tab. */
  readonly isInView: boolean;
}

/** What there is to see in a space, for places beside a chat about it. */
export function SpaceView({ spaceKey, isInView }: SpaceViewProps) {
  switch (spaceKey) {
    case "pull_requests":
      return <PullRequestsList isInView={isInView} />;
  }
}
