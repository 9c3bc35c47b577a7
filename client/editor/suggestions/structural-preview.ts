import type { Editor } from "@tiptap/core";
import { Fragment, type Node, Slice } from "@tiptap/pm/model";
import { type Mappable, Transform } from "@tiptap/pm/transform";
import { isListItem, listContextAt, wrapListItems } from "./list-context";
import type { MarkdownContext } from "./markdown-context";
import { buildSuggestionSlice } from "./suggestion-slice";

export interface PlacedRange {
  readonly from: number;
  readonly to: number;
}

/** A suggestion that brings new blocks, with what would move below them. */
export interface StructuralPreview {
  readonly newContentSlice: Slice;
  /** The items that would stand below the new blocks, and where they stand now. */
  readonly movedContentNodes: readonly Node[];
  readonly movedRanges: readonly PlacedRange[];
  /** The end of the line, which would stand below the new blocks as well. */
  readonly affectedRange: PlacedRange | null;
  /** The position at which the new blocks are shown. */
  readonly widgetPos: number;
}

interface PlacedNode {
  readonly node: Node;
  readonly position: number;
}

/** Tries the insertion on a copy of the document, and tells what is new there and what has moved. */
export function buildStructuralPreview(
  editor: Editor,
  document: Node,
  text: string,
  context: MarkdownContext,
  position: number,
): StructuralPreview | null {
  const insertion = buildSuggestionSlice(editor, text, document, position, context);
  if (!insertion) return null;
  const { slice, from, to } = insertion;
  const { doc: after, mapping } = new Transform(document).replace(from, to, slice);
  const $position = document.resolve(position);
  const moved = findMovedItems(document, after, mapping, position);
  const added = findAddedBlocks(after, mapping.map(from, -1), mapping.map(to, 1));
  const [first] = added;
  const isMoved = (place: number) => moved.some((item) => item.now.position === place);
  const blocks = added.flatMap((block) => withoutItems(block, isMoved));
  const lineEnd = $position.end();
  const list = listContextAt(document, position);
  return {
    newContentSlice: new Slice(
      Fragment.from(wrapListItems(blocks, first ? listContextAt(after, first.position) : list)),
      0,
      0,
    ),
    movedContentNodes: wrapListItems(
      moved.map(({ now }) => now.node),
      list,
    ),
    movedRanges: moved.map(({ range }) => range),
    affectedRange: blocks.length > 0 && position < lineEnd ? { from: position, to: lineEnd } : null,
    // Below the block beside which the first new one would stand.
    widgetPos: first
      ? $position.after(Math.min($position.depth, after.resolve(first.position).depth + 1))
      : from,
  };
}

/** Blocks that begin in a stretch, each whole. */
function findAddedBlocks(document: Node, from: number, to: number): PlacedNode[] {
  const found: PlacedNode[] = [];
  document.nodesBetween(from, to, (node, position) => {
    if (position < from) return !node.isTextblock;
    const hasContent = !node.isTextblock || node.content.size > 0;
    if (node.isBlock && hasContent) found.push({ node, position });
    return false;
  });
  return found;
}

function withoutItems({ node, position }: PlacedNode, isMoved: (place: number) => boolean): Node[] {
  if (isListItem(node)) return isMoved(position) ? [] : [node];
  if (!node.type.isInGroup("list")) return [node];
  const items: Node[] = [];
  node.forEach((item, offset) => {
    if (!isMoved(position + 1 + offset)) items.push(item);
  });
  return items.length > 0 ? [node.copy(Fragment.from(items))] : [];
}

/** The items behind that of a place which would find themselves in another list. */
function findMovedItems(before: Node, after: Node, mapping: Mappable, position: number) {
  const $position = before.resolve(position);
  const context = listContextAt(before, position);
  if (!context.inList) return [];
  const { listDepth } = context;
  const listStart = startOfList(after, mapping.map($position.start(listDepth), 1));
  const moved: { readonly range: PlacedRange; readonly now: PlacedNode }[] = [];
  const list = $position.node(listDepth);
  let from = $position.after(listDepth + 1);
  for (const item of list.children.slice($position.index(listDepth) + 1)) {
    const $now = after.resolve(mapping.map(from + 1, 1));
    const isStill = startOfList(after, $now.pos) === listStart;
    const now = isListItem($now.parent) ? { node: $now.parent, position: $now.before() } : undefined;
    if (!isStill && now) moved.push({ range: { from, to: from + item.nodeSize }, now });
    from += item.nodeSize;
  }
  return moved;
}

function startOfList(document: Node, position: number): number | undefined {
  const context = listContextAt(document, position);
  return context.inList ? document.resolve(position).start(context.listDepth) : undefined;
}
