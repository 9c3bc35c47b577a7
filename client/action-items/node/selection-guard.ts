import type { Editor } from "@tiptap/core";
import type { ResolvedPos } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { actionItemAttrChangeMeta } from "@/client/editor/schema/action-items/action-item";
import { cardText } from "@/client/editor/schema/action-items/layout-nodes";
import { isCrossItemSelection } from "./find-action-item";

/**
 * Keeps cards whole. What is selected over several of their parts can be copied, not typed over or cut; and where people
 * only read, the browser alone hears their keys: the editor would take them for edits.
 */
export const selectionGuard = (editor: Editor) =>
  new Plugin({
    key: new PluginKey("selectionGuard"),
    filterTransaction: (transaction, state) =>
      !transaction.docChanged ||
      isFromSharedDocument(transaction) ||
      transaction.getMeta(actionItemAttrChangeMeta) !== undefined ||
      !isCrossItemSelection(editor, state.selection),
    props: {
      handleDOMEvents: {
        keydown: ({ state }, event) => !isHarmless(event) && isOnlyRead(state.selection.$from),
        cut: ({ state }, event) => keepOut(event, state.selection.$from),
        paste: ({ state }, event) => keepOut(event, state.selection.$from),
        drop(view, event) {
          const place = view.posAtCoords({ left: event.clientX, top: event.clientY });
          return place !== null && keepOut(event, view.state.doc.resolve(place.pos));
        },
      },
    },
  });

/** Leaving a card, and selecting all of it. */
function isHarmless({ key, ctrlKey, metaKey }: KeyboardEvent): boolean {
  return key === "Escape" || ((ctrlKey || metaKey) && key.toLowerCase() === "a");
}

function keepOut(event: Event, place: ResolvedPos): boolean {
  if (!isOnlyRead(place)) return false;
  event.preventDefault();
  return true;
}

function isOnlyRead(place: ResolvedPos): boolean {
  for (let depth = place.depth; depth > 0; depth--) {
    const { type, attrs } = place.node(depth);
    if (type.name === cardText.name || attrs.readOnly === true) return true;
  }
  return false;
}
