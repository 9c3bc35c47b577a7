/*
 * Turns a pull request state into its label, icon and colour, from one table that the status cell,
 * the icon and the filter options share.
 */
import type { PullRequestState } from "@/api/types";
import type { IconName } from "@/client/kit/icons/registry";

interface StateLook {
  readonly label: string;
  readonly icon: IconName;
  readonly className: string;
}

/**
 * The Record type makes the compiler demand an entry for each known state.
 */
const LOOKS: Readonly<Record<PullRequestState, StateLook>> = {
  OPEN: { label: "Open", icon: "IconPullRequest", className: "text-success" },
  DRAFT: { label: "Draft", icon: "IconDraft", className: "text-secondary-foreground" },
  MERGED: { label: "Merged", icon: "IconMerged", className: "text-candidate-foreground" },
  CLOSED: { label: "Closed", icon: "IconRequestClosed", className: "text-destructive" },
};

const UNKNOWN: StateLook = { label: "Unknown", icon: "IconPullRequest", className: "text-warning" };

/** The service may know more states than this version. */
export function pullRequestStateLook(state: string | undefined): StateLook {
  // Looks at own keys only, since a plain index would also find inherited names such as
  // "toString".
  return state && Object.hasOwn(LOOKS, state) ? LOOKS[state as PullRequestState] : UNKNOWN;
}

export function pullRequestStateLabel(state: string | undefined): string {
  return pullRequestStateLook(state).label;
}
