/*
 * Reduces an automation's publications to one state, and holds the label, tooltip and badge
 * variant for each state. submittedState judges the submissions alone; derivePublicationStatus
 * then lets unpublished changes override that result.
 */
import type { AgentTemplatePublication } from "@/api/types";
import type { BadgeVariantProps } from "@/client/kit/buttons/badge-variants";

/** Where an automation stands in the Marketplace. */
export type PublicationState = "unpublished_changes" | "in_review" | "rejected" | "published";

interface StateLook {
  readonly label: string;
  /** While an older version is live. */
  readonly updateLabel?: string;
  /** What a press on the badge leads to. */
  readonly tooltip: string;
  readonly variant: BadgeVariantProps["variant"];
}

/**
 * Shared by the two states whose badge leads to the history, in review and rejected.
 */
const TO_HISTORY = "View publication status & history";

export const STATE_LOOKS: Readonly<Record<PublicationState, StateLook>> = {
  unpublished_changes: {
    label: "Unpublished updates",
    tooltip: "Review changes since the last submission",
    variant: "warning",
  },
  in_review: {
    label: "In review",
    updateLabel: "Update in review",
    tooltip: TO_HISTORY,
    variant: "default",
  },
  rejected: {
    label: "Rejected",
    updateLabel: "Update rejected",
    tooltip: TO_HISTORY,
    variant: "destructive",
  },
  published: { label: "Published to Marketplace", tooltip: "View in Marketplace", variant: "success" },
};

/** The state that tells most; undefined for what was never submitted, or was taken back. */
export function derivePublicationStatus(
  publications: readonly AgentTemplatePublication[],
  latestApproved: AgentTemplatePublication | null,
  hasUnpublishedChanges = false,
): PublicationState | undefined {
  const state = submittedState(publications, latestApproved);
  // Edits replace whichever state was found, even a rejection, but an undefined state stays
  // undefined: edits to something without a standing submission are not reported.
  return state && hasUnpublishedChanges ? "unpublished_changes" : state;
}

function submittedState(
  publications: readonly AgentTemplatePublication[],
  latestApproved: AgentTemplatePublication | null,
): PublicationState | undefined {
  // Dropping these lets an older decision show through: version 2 withdrawn over version 1
  // rejected gives "rejected".
  const counted = publications.filter(({ status }) => status !== "withdrawn" && status !== "superseded");
  // A pending submission wins whatever its version, so this comes before the newest one is looked
  // for.
  if (counted.some(({ status }) => status === "pending")) return "in_review";
  // Finds the highest version in whatever order the list comes. On a tie >= keeps the earlier
  // entry; an empty list gives undefined.
  const newest = counted.reduce<AgentTemplatePublication | undefined>(
    (newest, publication) => (newest && newest.version >= publication.version ? newest : publication),
    undefined,
  );
  if (newest?.status === "rejected") return "rejected";
  return latestApproved ? "published" : undefined;
}
