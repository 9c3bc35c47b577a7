/*
 * Wraps the steps of setting up a trigger in a dialog. The parent's state both opens it and says
 * which step it is on, and the steps move on by setting that state. Saving goes through the change
 * functions passed in by the parent.
 */
import type { PromptBlueprint } from "@/api/types";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import { useLastShown } from "@/client/kit/overlays/use-last-shown";
import {
  getTriggerDialogSize,
  type SetTriggerDialogState,
  type TriggerDialogState,
} from "@/client/things/automation/triggers/dialog-state";
import { TriggerDialogSteps } from "@/client/things/automation/triggers/trigger-dialog-steps";
import type { useTriggerChanges } from "./use-trigger-changes";

interface AgentTriggersDialogProps {
  /**
   * Undefined means closed.
   */
  readonly state: TriggerDialogState | undefined;
  readonly onStateChange: SetTriggerDialogState;
  readonly blueprint: PromptBlueprint;
  readonly canvasId: string;
  readonly changes: ReturnType<typeof useTriggerChanges>;
}

/** Adds a trigger to an automation, or changes one. */
export function AgentTriggersDialog({
  state,
  onStateChange,
  blueprint,
  canvasId,
  changes,
}: AgentTriggersDialogProps) {
  // Size, title and steps read this rather than the state, which turns undefined as soon as the
  // dialog is closed.
  const shown = useLastShown(state);
  // Only closing is handled, since the dialog is opened by giving it a state.
  return (
    <Dialog open={state !== undefined} onOpenChange={(open) => !open && onStateChange(undefined)}>
      <DialogContent showCloseButton={false} className={getTriggerDialogSize(shown)}>
        <DialogTitle className="sr-only">{shown && titleOf(shown)}</DialogTitle>
        {shown && (
          <TriggerDialogSteps
            state={shown}
            onStateChange={onStateChange}
            blueprint={blueprint}
            canvasId={canvasId}
            onSaveChannels={changes.saveChannels}
            onSaveTriggers={changes.saveTriggers}
            isPending={changes.isPending}
          />
        )}
      </DialogContent>
    </Dialog>
  );
}

/**
 * Configuring with the id of a trigger reads "Edit trigger"; configuring without one, or any step
 * other than connecting, reads "Add trigger".
 */
function titleOf(state: TriggerDialogState): string {
  if (state.step === "connect") return "Connect system";
  return state.step === "configure" && state.editingTriggerId ? "Edit trigger" : "Add trigger";
}
