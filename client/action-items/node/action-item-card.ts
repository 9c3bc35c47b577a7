import "./card.css";
import { activitySlots, interactionErrors } from "@/client/action-items/activity/activity-decorations";
import { actionItem } from "@/client/editor/schema/action-items/action-item";
import { cardChanges } from "./card-changes";
import { ActionItemCardView } from "./card-view";
import { copiedCardText } from "./copied-text";
import type { HoverStorage } from "./hover";
import { issueReferences } from "./issue-references";
import { selectionGuard } from "./selection-guard";

declare module "@tiptap/core" {
  interface Storage {
    zr_action_item?: HoverStorage;
  }
}

/** Draws an action item as a card that people fold, change and decide on. */
export const actionItemCard = actionItem.extend<object, HoverStorage>({
  addStorage: () => ({
    currentHoveredActionItemNode: null,
    currentHoveredActionItemFloatingMenuNode: null,
  }),
  addNodeView() {
    return ({ node, editor, getPos }) => new ActionItemCardView(node, editor, getPos, this.storage);
  },
  addProseMirrorPlugins() {
    return [
      cardChanges(),
      interactionErrors(),
      activitySlots(),
      copiedCardText(),
      issueReferences(),
      selectionGuard(this.editor),
    ];
  },
});
