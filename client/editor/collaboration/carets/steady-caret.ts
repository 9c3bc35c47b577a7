import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import {
  type EditorState,
  Plugin,
  PluginKey,
  Selection,
  TextSelection,
  type Transaction,
} from "@tiptap/pm/state";
import { Mapping } from "@tiptap/pm/transform";
import type { EditorView } from "@tiptap/pm/view";
import {
  type ProsemirrorBinding,
  relativePositionToAbsolutePosition,
  type SyncPluginState,
  ySyncPluginKey,
  yUndoPluginKey,
} from "@tiptap/y-tiptap";
import {
  createAbsolutePositionFromRelativePosition,
  type RelativePosition,
  type Transaction as SharedChange,
  XmlText,
} from "yjs";
import type { SeenCounts } from "@/client/editor/collaboration/provider/seen-letters";
import { insertAgain, type Rescue, removeStrays } from "./left-behind";
import { type LeftBehind, MovedLetters } from "./moved-letters";
import { changedLetters, drawnChange, isTextTouched, type Letter, textsWrittenSince } from "./shared-letters";

interface SteadyCaretOptions {
  /** Which letters the others may not know. */
  readonly getSeen: () => SeenCounts;
}

const steadyCaretKey = new PluginKey<Rescue | null>("steadyCaret");

/**
 * Keeps the caret between the letters where it stood while somebody else writes in the same block, splits it, joins it
 * or makes it one of another kind. Letters typed at that very moment follow the text around them: the others moved it
 * without knowing them.
 */
export const steadyCaret = Extension.create<SteadyCaretOptions>({
  name: "steadyCaret",
  addOptions: () => ({ getSeen: () => new Map() }),
  addProseMirrorPlugins() {
    let change: SharedChange | undefined;
    let clearances: SharedChange[] = [];
    const { getSeen } = this.options;
    return [
      new Plugin<Rescue | null>({
        key: steadyCaretKey,
        state: {
          init: () => null,
          apply(transaction, rescue) {
            const begun: Rescue | null | undefined = transaction.getMeta(steadyCaretKey);
            if (begun !== undefined) return begun;
            if (!rescue || !transaction.docChanged) return rescue;
            return { ...rescue, mapping: joinMappings(rescue.mapping, transaction.mapping) };
          },
        },
        appendTransaction(_transactions, previous, state) {
          const shared: SyncPluginState | undefined = ySyncPluginKey.getState(state);
          if (!shared?.isChangeOrigin || shared.isUndoRedoOperation || !change) return null;
          return followChange([change, ...clearances], shared.binding, previous, state, getSeen());
        },
        view(view) {
          const doc = ySyncPluginKey.getState(view.state)?.doc;
          // What a change deletes can be read only while it is being told to those who listen.
          const begin = (transaction: SharedChange) => {
            change = transaction;
            clearances = [];
          };
          // The binding deletes what it can't draw, in a change of its own that is told afterwards.
          const clear = (transaction: SharedChange) => clearances.push(transaction);
          const end = () => {
            change = undefined;
            bringAlong(view);
          };
          doc?.on("beforeObserverCalls", begin);
          doc?.on("beforeTransaction", clear);
          doc?.on("afterAllTransactions", end);
          return {
            destroy() {
              doc?.off("beforeObserverCalls", begin);
              doc?.off("beforeTransaction", clear);
              doc?.off("afterAllTransactions", end);
            },
          };
        },
      }),
    ];
  },
});

/**
 * The binding takes what follows somebody else's change for the end of what this user was writing, and would undo that
 * letter by letter.
 */
export function withoutUndoBreak(transaction: Transaction): Transaction {
  return transaction.setMeta(ySyncPluginKey, { addToHistory: true });
}

/** Somebody else's change, and those that cleared away what it left. */
type SharedChanges = readonly [SharedChange, ...SharedChange[]];

function followChange(
  changes: SharedChanges,
  binding: ProsemirrorBinding,
  previous: EditorState,
  state: EditorState,
  seen: SeenCounts,
): Transaction | null {
  const moved = findMovedLetters(changes, binding, previous.doc, state.doc, seen);
  const leftBehind = moved?.leftBehind ?? [];
  const selection = keptSelection(binding, state, moved) ?? state.selection;
  if (leftBehind.length === 0 && selection.eq(state.selection)) return null;
  const transaction = withoutUndoBreak(state.tr.setSelection(selection));
  if (leftBehind.length === 0) return transaction;
  const rescue: Rescue = { leftBehind, origin: previous, mapping: new Mapping() };
  return transaction.setMeta(steadyCaretKey, rescue);
}

function keptSelection(
  binding: ProsemirrorBinding,
  { doc }: EditorState,
  moved: MovedLetters | undefined,
): Selection | undefined {
  const before = binding.beforeTransactionSelection;
  if (before?.type !== "text") return undefined;
  const caret = moved?.placeOf(before.absHead);
  // Rather behind the words above than in front of those below.
  if (caret?.isLineGone) return Selection.near(doc.resolve(caret.place), -1);
  const anchor = moved?.placeOf(before.absAnchor)?.place ?? placeInText(binding, before.anchor);
  const head = caret?.place ?? placeInText(binding, before.head);
  if (anchor === undefined || head === undefined) return undefined;
  return TextSelection.between(doc.resolve(anchor), doc.resolve(head));
}

/** Looks for moved text only where this window writes or wrote: most changes are letters that come or go elsewhere. */
function findMovedLetters(
  [change, ...clearances]: SharedChanges,
  { doc, type, beforeTransactionSelection: selected }: ProsemirrorBinding,
  before: Node,
  after: Node,
  seen: SeenCounts,
): MovedLetters | undefined {
  if (change.deleteSet.clients.size === 0) return undefined;
  const own = [selected?.anchor, selected?.head].map((place) => place?.type ?? null);
  const unseenTexts = [...seen].flatMap(([client, count]) => textsWrittenSince(doc, client, count));
  const isHere = [...own, ...unseenTexts].some((text) => isTextTouched(change, text));
  const letters = isHere ? changedLetters(drawnChange(change, clearances), type, before, after) : undefined;
  const isUnseen = ({ client, clock }: Letter) => clock >= (seen.get(client) ?? Number.POSITIVE_INFINITY);
  return letters && new MovedLetters(letters, isUnseen);
}

function placeInText(binding: ProsemirrorBinding, position: RelativePosition): number | undefined {
  const { doc, type, mapping } = binding;
  const text = createAbsolutePositionFromRelativePosition(position, doc)?.type;
  const isThere = text instanceof XmlText && text._item?.deleted === false;
  return (isThere && relativePositionToAbsolutePosition(doc, type, position, mapping)) || undefined;
}

/** Changes of this window's own, once the others' change is through. */
function bringAlong(view: EditorView): void {
  const rescue = view.isDestroyed ? null : steadyCaretKey.getState(view.state);
  if (!rescue) return;
  // They belong to what was being written, not to what is written next.
  const { undoManager } = yUndoPluginKey.getState(view.state) ?? {};
  if (undoManager?.lastChange) undoManager.lastChange = Date.now();
  // In small steps: the shared document takes all that stands between two changes of one step for new.
  let { mapping } = rescue;
  const change = (work: typeof insertAgain, leftBehind: LeftBehind) => {
    const transaction = view.state.tr.setMeta(steadyCaretKey, null);
    work(transaction, { ...rescue, leftBehind: [leftBehind], mapping });
    mapping = joinMappings(mapping, transaction.mapping);
    view.dispatch(withoutUndoBreak(transaction));
  };
  for (const each of rescue.leftBehind) change(removeStrays, each);
  for (const each of rescue.leftBehind) change(insertAgain, each);
}

function joinMappings({ maps }: Mapping, next: Mapping): Mapping {
  return new Mapping([...maps, ...next.maps]);
}
