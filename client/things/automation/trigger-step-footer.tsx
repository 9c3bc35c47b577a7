import { Button } from "@/client/kit/buttons/button";
import { DialogFooter } from "@/client/kit/overlays/dialog";

interface TriggerStepFooterProps {
  readonly onCancel: () => void;
  readonly onSubmit: () => void;
  readonly submitLabel?: string;
  readonly isPending: boolean;
  readonly disabled?: boolean;
}

/** The foot of every editor in the triggers dialog. Draws a `div`. */
export function TriggerStepFooter({
  onCancel,
  onSubmit,
  submitLabel = "Save",
  isPending,
  disabled = false,
}: TriggerStepFooterProps) {
  return (
    <DialogFooter className="mt-auto">
      <Button
        variant="outline"
        size="sm"
        analyticsId="cancel"
        analyticsCategory="agent-triggers"
        onClick={onCancel}
      >
        Cancel
      </Button>
      <Button
        size="sm"
        analyticsId="submit"
        analyticsCategory="agent-triggers"
        disabled={isPending || disabled}
        onClick={onSubmit}
      >
        {isPending ? "Saving..." : submitLabel}
      </Button>
    </DialogFooter>
  );
}
