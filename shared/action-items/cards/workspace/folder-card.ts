/*
 * Builds one card for both making and editing a folder, and keeps its permission checkbox in step
 * with the chosen parent. Whether `folder_reference` is exactly null decides the wording, the diff
 * button and undo. When an edit changes the parent's id, the change handler hides or shows the
 * checkbox and ticks it where there is no parent, in the same transaction as the edit.
 */
import type { ActionItem } from "@/api/types";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import type { ActionItemCardDescriptor } from "@/shared/action-items/cards/frame/card-descriptor";
import { CARD_LOOK, looks } from "@/shared/action-items/cards/frame/card-look";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { withHiddenClass } from "@/shared/action-items/cards/nodes/class-text";
import { createCheckboxFieldNode } from "@/shared/action-items/cards/nodes/fields";
import { getActionText, getActionValue } from "@/shared/action-items/record/action-value";
import {
  type CheckboxFieldAttributes,
  checkboxField,
} from "@/shared/document/schema/action-items/field-nodes";
import { folderChoice } from "./folder-choice";

type Action = ActionItem["action"];

/**
 * Names the field in the action, the one inside `folder_reference` and the checkbox's
 * `mappedAttr`, by which the change handler finds the node again.
 */
const INHERITS = "inherit_parent_permissions";

/** The card of a change that makes or edits a folder. */
export const folderCard = defineCard({
  icon: "IconFolder2",
  allowUndo: ({ action }) => isNew(action),
  parts: (card) => {
    const { action, result } = card.item;
    const isNewFolder = isNew(action);
    // What the change says nothing of: a new folder opens to whoever may see the one around it, others stay as they are.
    const isImplied = isNewFolder || card.value(`folder_reference.${INHERITS}`) === true;
    // The checkbox takes the action's own value first and `isImplied` only where that is null or
    // undefined, so an explicit false stays false even in a new folder.
    return {
      header: {
        text: isNewFolder ? "New folder" : "Update folder",
        href: firstAddress(result?.url, card.value("folder_reference.url")),
        linkTooltip: "Open folder",
      },
      fields: [
        card.row(
          card.text("icon", { placeholder: "📁", className: CARD_LOOK.title }),
          card.text("name", {
            placeholder: "Folder name",
            className: looks(CARD_LOOK.title, CARD_LOOK.filling),
          }),
        ),
        card.text("description", {
          placeholder: "Description",
          className: CARD_LOOK.muted,
          allowLineBreaks: true,
        }),
        card.row(
          folderChoice(card, "parent", {
            list: "korvel/folders",
            root: "Workspace root",
            tooltip: "Parent folder",
          }),
          createCheckboxFieldNode(card.schema, {
            mappedAttr: INHERITS,
            checked: (card.value(INHERITS) ?? isImplied) === true,
            isImplied,
            label: "Inherit permissions",
            className: withHiddenClass(hasParent(action), ""),
            readOnly: card.readOnly,
          }),
        ),
      ],
      footer: {
        submitActionText: isNewFolder ? "Create folder" : "Update folder",
        allowViewDiff: !isNewFolder,
      },
    };
  },
  actionItemChangeHandler: keepInheritanceInStep,
});

/** A proposal that says nothing of a folder changes one: it mustn't offer to delete it afterwards. */
function isNew({ folder_reference }: Action): boolean {
  // Null and undefined part ways here, so a loose comparison or a test for a falsy value would
  // merge new folders with updates.
  return folder_reference === null;
}

function hasParent(action: Action): boolean {
  return Boolean(getActionValue(action, "parent"));
}

/** Only a folder in another one can have that one's permissions. */
function keepInheritanceInStep({
  transaction,
  oldAction,
  newAction,
  newActionItemNode,
  newActionItemPos,
}: Parameters<NonNullable<ActionItemCardDescriptor["actionItemChangeHandler"]>>[0]) {
  // Ids are compared as texts, so a missing parent and a null one are both "" and count as equal.
  // Edits of other fields end here and leave the checkbox as it was set.
  if (getActionText(oldAction, "parent.id") === getActionText(newAction, "parent.id")) return transaction;
  const isInFolder = hasParent(newAction);
  newActionItemNode.descendants((node, offset) => {
    if (node.type.name !== checkboxField.name || node.attrs.mappedAttr !== INHERITS) return;
    const attributes = node.attrs as CheckboxFieldAttributes;
    const className = withHiddenClass(isInFolder, attributes.className);
    // Outside all folders the box gets ticked; inside one it keeps what it had. An unticked box is
    // thus ticked when the parent goes, and stays ticked when a parent is chosen again.
    const checked = !isInFolder || attributes.checked;
    if (className === attributes.className && checked === attributes.checked) return;
    // Offsets count from the start of the item's content, and the 1 steps over its opening token.
    // Only attributes change, so sizes and later offsets stay valid; null keeps the node's type.
    transaction.setNodeMarkup(newActionItemPos + 1 + offset, null, { ...attributes, className, checked });
  });
  return transaction;
}
