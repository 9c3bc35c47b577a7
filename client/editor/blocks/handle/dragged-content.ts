import type { Range } from "@tiptap/core";
import type { Node, Slice } from "@tiptap/pm/model";
import { Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { followNode } from "@/client/editor/extensions/followed-node";

/** The content that a drop puts in, and the blocks that it takes away for it: without `node`, the selection. */
interface Dragging {
  slice: Slice;
  node?: { readonly from: number; readonly to: number; replace(transaction: Transaction): void };
}

/** Moves what is dragged as it is when it is dropped: until then others may write in it, and above it. */
export function draggedContent(): Plugin {
  return new Plugin({
    key: new PluginKey("draggedContent"),
    view: () => ({
      update({ dragging, state: { doc, selection } }, before) {
        if (!dragging || before.doc === doc) return;
        const current: Dragging = dragging;
        if (current.node && current.node.from === current.node.to) return;
        const blocks = blocksOf(before.doc, current.node ?? before.selection);
        if (!blocks) {
          // The selection of words follows others' edits by itself.
          current.slice = selection.content();
          return;
        }
        const { from, to } = followBlocks(blocks, before.doc, doc);
        current.slice = doc.slice(from, to);
        current.node = { from, to, replace: (transaction) => void transaction.delete(from, to) };
      },
    }),
  });
}

interface Blocks {
  readonly first: { readonly node: Node; readonly position: number };
  readonly last: { readonly node: Node; readonly position: number };
}

function blocksOf(doc: Node, { from, to }: Range): Blocks | null {
  const [first, last] = [doc.resolve(from).nodeAfter, doc.resolve(to).nodeBefore];
  if (!first || !last || first.isInline || last.isInline) return null;
  return { first: { node: first, position: from }, last: { node: last, position: to - last.nodeSize } };
}

/** The dragged blocks' range after others' changes. Empty when others have removed them. */
function followBlocks({ first, last }: Blocks, before: Node, after: Node): Range {
  const [start, end] = [followNode(first, before, after), followNode(last, before, after)];
  if (!start || !end || start.position > end.position) return { from: 0, to: 0 };
  return { from: start.position, to: end.position + end.node.nodeSize };
}
