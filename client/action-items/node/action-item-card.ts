/*
 * Extends the schema's action item node with what an editor window needs: reading cards from
 * pasted markdown, a view that draws and folds them, and plugins that answer edits, guard
 * selections and decorate. The hover storage made here is one object handed to the card views, so
 * a card that becomes hovered writes where the others look.
 */
import "./card.css";
import { Fragment } from "@tiptap/pm/model";
import type { ActionItem } from "@/api/types";
import { activitySlots, interactionErrors } from "@/client/action-items/activity/activity-decorations";
import {
  ACTION_ITEM_INFO,
  isActionItem,
  parseActionItemJson,
} from "@/shared/action-items/action-item-markdown";
import { buildActionItemCardContent } from "@/shared/action-items/cards/build-action-item";
import { actionItem } from "@/shared/document/schema/action-items/action-item";
import { cardChanges } from "./card-changes";
import { ActionItemCardView } from "./card-view";
import { copiedCardText } from "./copied-text";
import { heldLetters } from "./held-letters";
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
  // As rendered markdown has them, on its way through the clipboard.
  parseHTML: () => [
    {
      tag: "pre",
      priority: 1000,
      preserveWhitespace: "full",
      // Returning false makes ProseMirror pass this rule over, so an ordinary code block still
      // reaches the rules with a lower priority.
      getAttrs(element) {
        const item = itemIn(element);
        return item && { actionItem: item, actionItemId: item.id };
      },
      // Builds the card's parts from the item, so the JSON text inside the element does not become
      // content itself.
      getContent(element, schema) {
        const item = itemIn(element);
        return item ? Fragment.from(buildActionItemCardContent(schema, item)) : Fragment.empty;
      },
    },
  ],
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
      selectionGuard(),
      heldLetters(),
    ];
  },
});

/**
 * Classes are checked one by one, so a highlighter's extra class beside the language does no harm.
 * An element without children gives false.
 */
function itemIn(element: globalThis.Node): ActionItem | false {
  const code = element instanceof HTMLElement ? element.firstElementChild : null;
  if (!code?.className.split(/\s+/).some((name) => name.startsWith(`language-${ACTION_ITEM_INFO}`)))
    return false;
  const item = parseActionItemJson(code.textContent.trim());
  return isActionItem(item) && item;
}
