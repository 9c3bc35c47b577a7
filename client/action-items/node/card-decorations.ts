import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { type Decoration, DecorationSet } from "@tiptap/pm/view";
import { isActionItemNode } from "./find-action-item";

/** Draws an item's decoration, given where its node begins. */
type DrawDecoration = (position: number) => Decoration;

/**
 * Decorates action items, each at most once. `decorate` is asked only for items that have changed, since a key in one
 * card must not cost more for the hundred others.
 */
export function cardDecorations(name: string, decorate: (item: Node) => DrawDecoration | null): Plugin {
  // Nodes never change: what was found for one holds for good.
  const known = new WeakMap<Node, DrawDecoration | null>();
  const drawingOf = (item: Node) => {
    const found = known.get(item);
    if (found !== undefined) return found;
    const drawing = decorate(item);
    known.set(item, drawing);
    return drawing;
  };
  const decorationsOf = (document: Node) => {
    const decorations: Decoration[] = [];
    document.forEach((item, position) => {
      const drawing = isActionItemNode(item) ? drawingOf(item) : null;
      if (drawing) decorations.push(drawing(position));
    });
    return decorations.length > 0 ? DecorationSet.create(document, decorations) : DecorationSet.empty;
  };
  const key = new PluginKey<DecorationSet>(name);
  return new Plugin({
    key,
    state: {
      init: (_, { doc }) => decorationsOf(doc),
      apply: (transaction, decorations) =>
        transaction.docChanged ? decorationsOf(transaction.doc) : decorations,
    },
    props: { decorations: (state) => key.getState(state) },
  });
}
