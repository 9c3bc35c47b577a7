import { type RefObject, useState } from "react";
import type { AgentTemplatePublication } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { REVIEWS_CATEGORY } from "@/client/marketplace/reviews/reviews-category";
import { ReviewDecisionDialog } from "./review-decision-dialog";
import type { ReviewDecision } from "./use-review-decision";

interface ReviewDecisionBarProps {
  readonly publication: AgentTemplatePublication;
  /** Why it can't be approved yet. */
  readonly approvalDisabledReason: string | null;
  /** Has the focus once there is nothing to decide any more, and the buttons are gone. */
  readonly outcomeRef: RefObject<HTMLElement | null>;
}

/** Approves or rejects what awaits a decision. */
export function ReviewDecisionBar({
  publication,
  approvalDisabledReason,
  outcomeRef,
}: ReviewDecisionBarProps) {
  const [decision, setDecision] = useState<ReviewDecision | null>(null);
  return (
    <>
      {publication.status === "pending" && (
        <div className="flex shrink-0 items-center gap-2 border-border border-t px-4.5 py-3">
          <p role="status" className="min-w-0 flex-1 text-secondary-foreground text-sm">
            {approvalDisabledReason}
          </p>
          <Button
            variant="secondary"
            size="sm"
            analyticsId="marketplace-review-reject"
            analyticsCategory={REVIEWS_CATEGORY}
            onClick={() => setDecision("reject")}
          >
            Reject
          </Button>
          <Button
            size="sm"
            disabled={approvalDisabledReason !== null}
            analyticsId="marketplace-review-approve"
            analyticsCategory={REVIEWS_CATEGORY}
            onClick={() => setDecision("approve")}
          >
            Approve
          </Button>
        </div>
      )}
      {/* It outlives the bar: once there is a decision it still has to fade out. */}
      <ReviewDecisionDialog
        publication={publication}
        decision={decision}
        onOpenChange={(open) => !open && setDecision(null)}
        outcomeRef={outcomeRef}
      />
    </>
  );
}
