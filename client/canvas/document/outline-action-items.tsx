/*
 * Draws proposed changes as links that share the headings' classes and key handler, so that the
 * arrow keys lead through both as one list. A press opens the item in its canvas and then tells
 * the owner of the outline.
 */
import type { MouseEvent } from "react";
import type { ActionItem } from "@/api/types";
import { proposalIcon } from "@/client/chat/panel/action-items/proposal-icon";
import { useOpenActionItemInCanvas } from "@/client/chat/panel/frame/open-action-item";
import { cn } from "@/client/kit/cn";
import { IntegrationStatusIcon } from "@/client/things/connection/cards/integration-status-icon";
import { moveInOutline, OUTLINE_ENTRY_CLASSES } from "./outline-entry";

interface OutlineActionItemsProps {
  readonly canvasId: string;
  readonly actionItems: readonly ActionItem[];
  /** Whether no heading stands above the proposed changes in the outline. */
  readonly isFirst: boolean;
  readonly onItemClick: (() => void) | undefined;
}

/** The changes that are proposed in a canvas, as lines of its outline: each leads to its card. */
export function OutlineActionItems({ canvasId, actionItems, isFirst, onItemClick }: OutlineActionItemsProps) {
  const openInCanvas = useOpenActionItemInCanvas();
  const open = (event: MouseEvent, { id }: ActionItem) => {
    // The address in href is never followed; the jump is made in code.
    event.preventDefault();
    void openInCanvas(canvasId, id);
    // Runs at once, without waiting for the card to be open.
    onItemClick?.();
  };
  // The whole outline has one Tab stop. Below a heading each line here gets -1; with no headings,
  // the first of three lines gets 0 and the others -1.
  return actionItems.map((item, index) => (
    <a
      key={item.id}
      href={`#action-item-${item.id}`}
      tabIndex={isFirst && index === 0 ? 0 : -1}
      draggable={false}
      className={cn(OUTLINE_ENTRY_CLASSES, "flex items-center gap-2")}
      onClick={(event) => open(event, item)}
      onAuxClick={(event) => event.preventDefault()}
      onKeyDown={moveInOutline}
    >
      <IntegrationStatusIcon icon={proposalIcon(item)} status={item.result} size="md" showTooltip={false} />
      <span className="truncate">{item.display_title ?? item.title}</span>
    </a>
  ));
}
