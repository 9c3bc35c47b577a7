/*
 * Replaces the framework's list toggle with one that first tries to build a single list from a
 * mixed selection. If the selected blocks don't qualify, nothing has been changed yet and the
 * framework's command runs with the same arguments. Lists nested in an item travel with its
 * content, so they keep their kind and level.
 */
import { commands, Extension, getNodeType } from "@tiptap/core";
import type { Fragment, Node, NodeType } from "@tiptap/pm/model";
import { TextSelection, type Transaction } from "@tiptap/pm/state";

/** Makes one list of selected lists and lines. The framework would put all of them on one level. */
export const listsOfSelection = Extension.create({
  name: "listsOfSelection",
  addCommands: () => ({
    toggleList:
      (list, item, ...rest) =>
      (props) => {
        const { tr, state, dispatch } = props;
        const types = [getNodeType(list, state.schema), getNodeType(item, state.schema)] as const;
        return (
          makeOneList(tr, ...types, dispatch !== undefined) || commands.toggleList(list, item, ...rest)(props)
        );
      },
  }),
});

/**
 * Returns whether it applies; with isMeant false it answers that without touching the transaction.
 */
function makeOneList(tr: Transaction, listType: NodeType, itemType: NodeType, isMeant: boolean): boolean {
  const range = tr.selection.$from.blockRange(tr.selection.$to);
  const blocks = range?.parent.children.slice(range.startIndex, range.endIndex) ?? [];
  // Two bullet lists toggled to bullets are not mixed and go to the framework; a bullet list and a
  // paragraph are.
  const isMixed = blocks.some(isList) && blocks.some(({ type }) => type !== listType);
  if (!range || blocks.length < 2 || !isMixed) return false;
  if (!blocks.every((block) => isList(block) || isLine(block))) return false;
  if (!isMeant) return true;
  const paragraph = tr.doc.type.schema.nodes.paragraph;
  // A list gives the content of its items, a line gives one paragraph, so a heading loses its
  // level.
  const contentsOf = (block: Node): (Fragment | Node | undefined)[] =>
    isList(block) ? block.children.map(({ content }) => content) : [paragraph?.create(null, block.content)];
  const items = blocks.flatMap(contentsOf).map((content) => itemType.create(null, content));
  const list = listType.create(null, items);
  tr.replaceWith(range.start, range.end, list);
  const [$start, $end] = [tr.doc.resolve(range.start), tr.doc.resolve(range.start + list.nodeSize)];
  tr.setSelection(TextSelection.between($start, $end)).scrollIntoView();
  return true;
}

function isList({ type }: Node): boolean {
  return type.isInGroup("list");
}

function isLine({ type }: Node): boolean {
  return type.name === "paragraph" || type.name === "heading";
}
