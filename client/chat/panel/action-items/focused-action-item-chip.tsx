/*
 * Shows one proposed change as a chip with a button that removes it. `ActionItemChip` draws the
 * chip, `proposalIcon` picks its icon, and the button goes in as the chip's child. It keeps no
 * state of its own: a press calls `onDelete`, and the owner takes the chip away.
 */
import type { ActionItem } from "@/api/types";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { ActionItemChip } from "./action-item-chip";
import { proposalIcon } from "./proposal-icon";

interface FocusedActionItemChipProps {
  readonly canvasId: string;
  readonly actionItem: ActionItem;
  readonly onDelete: () => void;
}

/** The proposed change that the next message is about. */
export function FocusedActionItemChip({ canvasId, actionItem, onDelete }: FocusedActionItemChipProps) {
  return (
    <ActionItemChip
      canvasId={canvasId}
      actionItem={actionItem}
      icon={proposalIcon(actionItem)}
      className="w-fit max-w-full pr-0.5"
    >
      <IconButton
        label="Remove"
        size="iconXs"
        analyticsId="remove-focused-action-item"
        analyticsCategory="canvas-chat"
        onClick={onDelete}
      >
        <Icon name="IconCrossSmall" size={14} />
      </IconButton>
    </ActionItemChip>
  );
}
