/*
 * Puts the buttons for deciding on a proposed change onto its one-line chip. The item's result,
 * the user and the rights on the canvas select the buttons, and a press runs the operation through
 * the open editor or, if there is none, by a request. The new state isn't stored here: other
 * buttons appear once the caller passes a changed item.
 */
import { useState } from "react";
import type { ActionItem, Canvas } from "@/api/types";
import { isInteractionRunning } from "@/client/action-items/activity/interaction-rules";
import { findActionItemEditor } from "@/client/action-items/node/find-action-item-editor";
import type { ActionItemRequest } from "@/client/action-items/operations/action-item-operations";
import {
  runActionItemOperation,
  runActionItemRequestWithoutCard,
} from "@/client/action-items/operations/run-action-item-operation";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useSession } from "@/client/core/session/session";
import { takeLostFocus } from "@/client/core/ui/take-lost-focus";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";
import { getActionItemCardDescriptor } from "@/shared/action-items/cards/card-registry";
import { allowsUndo } from "@/shared/action-items/cards/frame/card-descriptor";
import { isOthersToUndo } from "@/shared/action-items/record/who-may-undo";
import { ActionItemChip } from "./action-item-chip";
import { proposalIcon } from "./proposal-icon";

interface Action {
  /**
   * Also serves as the button's React key and as the start of its analytics id, so it must be
   * unique within a list.
   */
  readonly operation: ActionItemRequest;
  readonly label: string;
  readonly icon: IconName;
  readonly className?: string;
}

const DECISIONS: readonly Action[] = [
  {
    operation: "reject",
    label: "Reject",
    icon: "IconCrossSmall",
    className: "bg-destructive-subtle text-destructive-subtle-foreground hover:bg-destructive-subtle/70",
  },
  {
    operation: "accept",
    label: "Accept",
    icon: "IconCheckmark2Small",
    className: "bg-success-subtle text-success-subtle-foreground hover:bg-success-subtle/70",
  },
];
const UNDO: readonly Action[] = [{ operation: "undo", label: "Undo", icon: "IconArrowUndoUp" }];

interface ActionItemActionChipProps {
  readonly canvas: Canvas;
  readonly actionItem: ActionItem;
  readonly size?: "sm" | "md";
  readonly onOpenActionItem?: ((actionItemId: string) => void) | undefined;
}

/** A proposed change on one line, to decide on where it is talked about. Its card stands in the canvas. */
export function ActionItemActionChip({
  canvas,
  actionItem,
  size = "sm",
  onOpenActionItem,
}: ActionItemActionChipProps) {
  const { user } = useSession();
  const [isDeciding, setIsDeciding] = useState(false);
  // Never goes back to false. Buttons drawn after the first press thus get `takeLostFocus`, while
  // a chip that nobody has pressed leaves the focus alone.
  const [hasDecided, setHasDecided] = useState(false);
  // Covers a press made here and an interaction already recorded as running on the item, wherever
  // it began.
  const isBusy = isDeciding || isInteractionRunning(actionItem.interaction);
  const act = async (operation: ActionItemRequest) => {
    setIsDeciding(true);
    setHasDecided(true);
    try {
      const editor = findActionItemEditor(canvas.id, actionItem.id);
      // Other windows show the chat without its canvas.
      if (editor) await runActionItemOperation(editor, actionItem.id, operation);
      else await runActionItemRequestWithoutCard(canvas.id, actionItem.id, operation);
    } finally {
      // In `finally`, so that a failed operation also frees the buttons for another try.
      setIsDeciding(false);
    }
  };
  // Who may only read the canvas decides on nothing.
  const actions = canEditCanvas(canvas) ? actionsFor(actionItem, user?.id) : [];
  return (
    <ActionItemChip
      canvasId={canvas.id}
      actionItem={actionItem}
      icon={proposalIcon(actionItem)}
      size={size}
      className={cn(isBusy && "pointer-events-none opacity-50")}
      onOpenActionItem={onOpenActionItem}
    >
      {actions.map(({ operation, label, icon, className }) => (
        <IconButton
          key={operation}
          // What was pressed goes: who did it by the keys goes on with what comes in its place.
          ref={hasDecided ? takeLostFocus : undefined}
          focusableWhenDisabled
          label={label}
          size="iconXs"
          className={className}
          analyticsId={`${operation}-action-item-chat`}
          analyticsCategory="canvas-chat"
          disabled={isBusy}
          onClick={() => void act(operation)}
        >
          <Icon name={icon} />
        </IconButton>
      ))}
    </ActionItemChip>
  );
}

function actionsFor(item: ActionItem, userId: string | undefined): readonly Action[] {
  // No result means undecided, so both decisions are offered. An item with the status "rejected"
  // goes on to the undo rules below.
  if (!item.result) return DECISIONS;
  // A decision that is someone else's to undo shows no button, even where the card's kind allows
  // undoing.
  if (isOthersToUndo(item, userId)) return [];
  // The card's descriptor has the last word: the list is either the single Undo or empty.
  return allowsUndo(getActionItemCardDescriptor(item), item) ? UNDO : [];
}
