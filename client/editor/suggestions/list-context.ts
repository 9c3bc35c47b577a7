/*
 * Finds the list around a document position and puts loose items back into lists, which they need
 * to be valid blocks. What `listContextAt` finds serves `wrapListItems` as the list to imitate.
 */
import type { Node, NodeType } from "@tiptap/pm/model";

/** The innermost list around a place. */
export type ListContext =
  | { readonly inList: false }
  | {
      readonly inList: true;
      readonly listDepth: number;
      readonly listType: NodeType;
      readonly listAttrs: Readonly<Record<string, unknown>>;
    };

/**
 * Goes outwards from the innermost node, so a nested list wins over the one around it. For text in
 * a top-level item the depths are list 1, item 2, paragraph 3, and `listDepth` is 1.
 */
export function listContextAt(document: Node, position: number): ListContext {
  const $position = document.resolve(position);
  for (let depth = $position.depth; depth > 0; depth--) {
    const { type, attrs } = $position.node(depth);
    if (type.isInGroup("list")) return { inList: true, listDepth: depth, listType: type, listAttrs: attrs };
  }
  return { inList: false };
}

/** Items can't stand without a list: those that follow each other get one, if possible like that around the place. */
export function wrapListItems(nodes: readonly Node[], context: ListContext): Node[] {
  const wrapped: Node[] = [];
  let items: Node[] = [];
  for (const [index, node] of nodes.entries()) {
    if (!isListItem(node)) {
      wrapped.push(node);
      continue;
    }
    items.push(node);
    const next = nodes[index + 1];
    // The run goes on while the next node is an item too, so neighbours share one list.
    if (next && isListItem(next)) continue;
    wrapped.push(listOf(items, context));
    items = [];
  }
  return wrapped;
}

function listOf(items: readonly Node[], context: ListContext): Node {
  const [first] = items;
  const admits = (type: NodeType | undefined) => first && type?.contentMatch.matchType(first.type);
  // The surrounding list type comes first, with its attributes, if it admits the first item;
  // otherwise a bullet list is tried, then a task list.
  if (context.inList && admits(context.listType)) return context.listType.create(context.listAttrs, items);
  const { bulletList, taskList } = first?.type.schema.nodes ?? {};
  const type = admits(bulletList) ? bulletList : taskList;
  if (!type) throw new Error("No list admits these items");
  return type.create(null, items);
}

export function isListItem({ type }: Node): boolean {
  return type.name === "listItem" || type.name === "taskItem";
}
