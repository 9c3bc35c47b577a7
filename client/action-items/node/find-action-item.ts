import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { AllSelection, type Selection, TextSelection } from "@tiptap/pm/state";
import { actionItem } from "@/shared/document/schema/action-items/action-item";

interface FoundActionItem {
  readonly node: Node;
  /** Just inside the node: the node itself begins one before. */
  readonly pos: number;
}

export function isActionItemNode(node: Node): boolean {
  return node.type.name === actionItem.name;
}

export function findActionItemNodeById({ state }: Editor, actionItemId: string): FoundActionItem | undefined {
  let found: FoundActionItem | undefined;
  // Action items stand at the top of their document only.
  state.doc.forEach((node, offset) => {
    if (found || !isActionItemNode(node) || node.attrs.actionItemId !== actionItemId) return;
    found = { node, pos: offset + 1 };
  });
  return found;
}

/** Whether a selection reaches over several cards, or over several parts of one. */
export function isCrossItemSelection(selection: Selection): boolean {
  if (!(selection instanceof TextSelection || selection instanceof AllSelection)) return false;
  let [items, parts] = [0, 0];
  // Of its own document: while an edit is being made, the editor still has the one before.
  selection.$from.doc.nodesBetween(selection.from, selection.to, (node) => {
    if (items > 1 || parts > 1) return false;
    const groups = node.type.spec.group?.split(" ") ?? [];
    if (groups.includes("action_item_node")) items++;
    const isPart = groups.includes("layout") && !groups.includes("layout_box");
    if (isPart) parts++;
    return !isPart;
  });
  return items > 1 || parts > 1;
}
