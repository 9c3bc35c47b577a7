/*
 * Asks for confirmation and a reason before a decision is sent. The parent owns whether the dialog
 * is open, through the decision it passes, while the reason, the words last shown and the outcome
 * live here. Confirming hands the trimmed reason to useReviewDecision, which calls back either
 * when the decision went through or when it came too late. Both callbacks close the dialog and
 * send the focus to the outcome, since the buttons that opened it may be gone by then.
 */
import { type RefObject, useRef, useState } from "react";
import type { AgentTemplatePublication } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Label } from "@/client/kit/forms/label";
import { Textarea } from "@/client/kit/forms/textarea";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { publicationTitle } from "@/client/marketplace/reviews/publication/publication-texts";
import { REVIEWS_CATEGORY } from "@/client/marketplace/reviews/reviews-category";
import { type ReviewDecision, useReviewDecision } from "./use-review-decision";

/**
 * Limits the field and stands in the counter, both of which count the text as typed, before it is
 * trimmed.
 */
const LONGEST_REASON = 1000;
const REASON_ID = "marketplace-review-reason";

/**
 * Keyed by the decision, so a new kind of decision needs an entry here. "as const" keeps the
 * variants as literal types, which the Button can check.
 */
const TEXTS = {
  approve: {
    verb: "Approve",
    description: "This immutable snapshot will become the Marketplace version.",
    reason: "optional",
    placeholder: "Add a note for the submitter",
    confirm: "Approve publication",
    deciding: "Approving…",
    variant: "primary",
  },
  reject: {
    verb: "Reject",
    description: "The submitter will see your reason and can submit a revised version.",
    reason: "required",
    placeholder: "Explain what needs to change",
    confirm: "Reject publication",
    deciding: "Rejecting…",
    variant: "destructive",
  },
} as const;

interface ReviewDecisionDialogProps {
  readonly publication: AgentTemplatePublication;
  /** Open while there is one. */
  readonly decision: ReviewDecision | null;
  readonly onOpenChange: (open: boolean) => void;
  /** Has the focus after the decision. */
  readonly outcomeRef: RefObject<HTMLElement | null>;
}

/** Asks for the reason of a decision. Each publication has a dialog of its own, and with it its own reason. */
export function ReviewDecisionDialog({
  publication,
  decision,
  onOpenChange,
  outcomeRef,
}: ReviewDecisionDialogProps) {
  // Outlives a closing, as the component stays mounted: it is emptied by closeEmpty and not by
  // close.
  const [reason, setReason] = useState("");
  // The dialog keeps its words while it fades out.
  const [shown, setShown] = useState<ReviewDecision>("approve");
  // Setting state during a render makes React render again at once, and the comparison keeps that
  // from looping. On "reject", shown becomes "reject"; when decision then turns null, the texts
  // are still those of a rejection and don't jump back to "Approve".
  if (decision && decision !== shown) setShown(decision);
  const texts = TEXTS[decision ?? shown];
  const close = () => onOpenChange(false);
  // Used after a decision and when the dialog itself asks to close. Cancel and a stale decision
  // call close instead, so the typed reason is there again on reopening.
  const closeEmpty = () => {
    setReason("");
    close();
  };
  const popup = useRef<HTMLDivElement>(null);
  // A ref, because finalFocus reads it at closing time and nothing on the screen depends on it.
  // While it is false, finalFocus returns true, which leaves the focus to the dialog's default.
  const isOver = useRef(false);
  const { decide, isDeciding } = useReviewDecision(publication, {
    onDecided() {
      // Set before closing, so that finalFocus finds it true.
      isOver.current = true;
      closeEmpty();
    },
    onStale() {
      isOver.current = true;
      close();
    },
  });
  // Typing "  " gives an empty string here, so a rejection stays disabled and the field is flagged
  // as invalid. An untouched field is not flagged, though the button is disabled just the same.
  const given = reason.trim();
  const isReasonMissing = decision === "reject" && !given;

  return (
    <Dialog open={decision !== null} onOpenChange={(open) => !open && !isDeciding && closeEmpty()}>
      <DialogContent
        ref={popup}
        // Itself, so that it is read out and the field comes next, but doesn't take keys by surprise.
        initialFocus={popup}
        finalFocus={() => (isOver.current && outcomeRef.current) || true}
        showCloseButton={false}
        className="sm:max-w-md"
      >
        <DialogHeader className="pr-0">
          <DialogTitle className="wrap-anywhere">
            {texts.verb} “{publicationTitle(publication)}”?
          </DialogTitle>
          <DialogDescription>{texts.description}</DialogDescription>
        </DialogHeader>
        <div className="flex flex-col gap-1.5">
          <Label htmlFor={REASON_ID}>
            <span>
              Reason <span className="font-normal text-secondary-foreground">({texts.reason})</span>
            </span>
          </Label>
          <Textarea
            id={REASON_ID}
            value={reason}
            onChange={(event) => setReason(event.target.value)}
            maxLength={LONGEST_REASON}
            disabled={isDeciding}
            placeholder={texts.placeholder}
            required={decision === "reject"}
            aria-invalid={(isReasonMissing && reason !== "") || undefined}
            analyticsId="marketplace-review-decision-reason"
            analyticsCategory={REVIEWS_CATEGORY}
            className="min-h-24 disabled:min-h-24"
          />
          <p className="self-end text-muted-foreground text-xs tabular-nums">
            {reason.length}/{LONGEST_REASON}
          </p>
        </div>
        <DialogFooter>
          <Button
            variant="ghost"
            size="sm"
            disabled={isDeciding}
            analyticsId="marketplace-review-decision-cancel"
            analyticsCategory={REVIEWS_CATEGORY}
            onClick={close}
          >
            Cancel
          </Button>
          <Button
            variant={texts.variant}
            size="sm"
            disabled={isDeciding || isReasonMissing}
            analyticsId={`marketplace-review-confirm-${decision ?? shown}`}
            analyticsCategory={REVIEWS_CATEGORY}
            onClick={() => decision && decide(decision, given)}
          >
            {isDeciding ? texts.deciding : texts.confirm}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}
