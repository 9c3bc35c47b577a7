import { Button } from "@/client/kit/buttons/button";
import { DialogFooter } from "@/client/kit/overlays/dialog";

interface MoveDialogFooterProps {
  readonly isMoving: boolean;
  /** Leads from the last question to the choice of a folder; there is no way back without it. */
  readonly onBack: (() => void) | undefined;
  readonly onCancel: () => void;
  readonly onContinue: () => void;
  readonly canContinue: boolean;
  /** The next press moves; until then it leads to the question. */
  readonly isLastStep: boolean;
  readonly analyticsIds: Readonly<Record<"back" | "cancel" | "move", string>>;
  readonly analyticsCategory: string;
}

/** The steps of a dialog that moves something into a folder. */
export function MoveDialogFooter({
  isMoving,
  onBack,
  onCancel,
  onContinue,
  canContinue,
  isLastStep,
  analyticsIds,
  analyticsCategory,
}: MoveDialogFooterProps) {
  return (
    <DialogFooter>
      {onBack && (
        <Button
          variant="ghost"
          size="sm"
          disabled={isMoving}
          analyticsId={analyticsIds.back}
          analyticsCategory={analyticsCategory}
          className="sm:mr-auto"
          onClick={onBack}
        >
          Back
        </Button>
      )}
      <Button
        variant="outline"
        size="sm"
        disabled={isMoving}
        analyticsId={analyticsIds.cancel}
        analyticsCategory={analyticsCategory}
        onClick={onCancel}
      >
        Cancel
      </Button>
      <Button
        size="sm"
        disabled={!canContinue || isMoving}
        analyticsId={analyticsIds.move}
        analyticsCategory={analyticsCategory}
        onClick={onContinue}
      >
        {isMoving ? "Moving..." : isLastStep ? "Move" : "Continue"}
      </Button>
    </DialogFooter>
  );
}
