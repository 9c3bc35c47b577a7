import type { ResolvedPos } from "@tiptap/pm/model";
import {
  type EditorState,
  Plugin,
  PluginKey,
  Selection,
  TextSelection,
  type Transaction,
} from "@tiptap/pm/state";
import { isInteractionRunning } from "@/client/action-items/activity/interaction-rules";
import { isFromSharedDocument } from "@/client/editor/extensions/collaboration-origin";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { markdownField } from "@/shared/document/schema/action-items/field-nodes";
import { isOnlyRead } from "@/shared/document/schema/action-items/only-read";
import { isCrossItemSelection } from "./find-action-item";

/**
 * Keeps cards whole. What is selected over several of their parts can be copied, not typed over or cut; and where people
 * only read, the browser alone hears their keys: the editor would take them for edits.
 */
export const selectionGuard = () =>
  new Plugin({
    key: new PluginKey("selectionGuard"),
    filterTransaction: (transaction, state) =>
      !transaction.docChanged ||
      isFromSharedDocument(transaction) ||
      transaction.getMeta(actionItemAttrChangeMeta) !== undefined ||
      !(isCrossItemSelection(state.selection) || isBusy(state.selection.$from)),
    appendTransaction: keepCaretInField,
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

/** Whether something is being done with the item: what people wrote now would go with the card as it was. */
export function isBusy(place: ResolvedPos): boolean {
  const { loadingText, actionItem } = place.depth > 0 ? place.node(1).attrs : {};
  return Boolean(loadingText) || isInteractionRunning(actionItem?.interaction);
}

/**
 * Beside a pasted table or picture there may be no text: the caret would go on to the next one, in another card even, or
 * to words that nobody writes in.
 */
function keepCaretInField(
  transactions: readonly Transaction[],
  before: EditorState,
  { doc, selection, tr }: EditorState,
): Transaction | null {
  // What is dropped takes the caret along.
  if (!transactions.some((each) => ["paste", "cut"].includes(each.getMeta("uiEvent")))) return null;
  const { $from } = before.selection;
  const depth = fieldDepth($from);
  if (depth === undefined) return null;
  const start = transactions.reduce((place, { mapping }) => mapping.map(place, -1), $from.start(depth));
  const field = doc.resolve(start);
  const end = field.end();
  const isInField = selection.from >= start && selection.to < end;
  if (field.parent.type !== $from.node(depth).type || isInField) return null;
  const last = Selection.findFrom(doc.resolve(end), -1, true);
  if (last && last.from >= start) return tr.setSelection(last);
  const line = doc.type.schema.nodes.paragraph?.create();
  return line ? tr.insert(end, line).setSelection(TextSelection.create(tr.doc, end + 1)) : null;
}

function fieldDepth(place: ResolvedPos): number | undefined {
  for (let depth = place.depth; depth > 0; depth--) {
    if (place.node(depth).type.name === markdownField.name) return depth;
  }
  return undefined;
}

/** Leaving a card, selecting all of it, and taking back what was written elsewhere. */
function isHarmless({ key, ctrlKey, metaKey }: KeyboardEvent): boolean {
  return key === "Escape" || ((ctrlKey || metaKey) && ["a", "y", "z"].includes(key.toLowerCase()));
}

function keepOut(event: Event, place: ResolvedPos): boolean {
  if (!isOnlyRead(place)) return false;
  event.preventDefault();
  return true;
}
