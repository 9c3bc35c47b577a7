/*
 * Tells where each space lives and how it is presented, with one entry required for each space
 * key.
 */
import type { IconName } from "@/client/kit/icons/registry";
import type { SpaceKey } from "@/client/things/connection/space-keys";

export interface SpaceDestination {
  /**
   * A literal type, so a space at another route has to widen it.
   */
  readonly to: "/spaces/pull-requests";
  readonly icon: IconName;
  /** What people find there. */
  readonly description: string;
}

/** Where each space is. */
export const SPACE_DESTINATIONS: Readonly<Record<SpaceKey, SpaceDestination>> = {
  pull_requests: {
    to: "/spaces/pull-requests",
    icon: "IconPullRequest",
    description: "Follow the pull requests that Korvel works on.",
  },
};
