import { Button } from "@/client/kit/buttons/button";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { DialogFooter } from "@/client/kit/overlays/dialog";

interface TriggerStepFooterProps {
  readonly onCancel: () => void;
  /** Tells by itself when it fails. */
  readonly onSubmit: () => Promise<void>;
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
  // A second press would add the trigger a second time.
  const { run } = useOneAtATime();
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
        onClick={(click) => void run(onSubmit, click)}
      >
        {isPending ? "Saving..." : submitLabel}
      </Button>
    </DialogFooter>
  );
}
