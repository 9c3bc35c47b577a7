/*
 * Wires suggestions into the editor as a plugin with commands. Keys and document changes go to
 * `SuggestionRequests`, whose answer comes back as transaction metadata that the plugin state
 * turns into a shown suggestion with its decorations. That state tells whether something is on
 * show, and the suggested text enters the document only through `acceptSuggestion`. The view
 * creates the requests object and leaves it in the storage, where commands and key handlers find
 * it.
 */
import "./inline-suggestion.css";
import { Extension } from "@tiptap/core";
import { Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { SuggestionFetcher } from "@/client/editor/canvas-editor/server-suggestions";
import { placeCursorAfterAccept } from "./place-cursor";
import { SuggestionRequests } from "./suggestion-requests";
import { buildSuggestionSlice } from "./suggestion-slice";
import { followChange, type InlineSuggestionState, NO_SUGGESTION, showSuggestion } from "./suggestion-state";

interface InlineSuggestionOptions {
  readonly fetchSuggestion: SuggestionFetcher;
}

interface InlineSuggestionStorage {
  /**
   * Missing until the plugin's view is created; for so long `requestSuggestion` answers false.
   */
  requests?: SuggestionRequests;
}

/** Goes with a transaction that shows a suggestion or ends it. */
type SuggestionMeta =
  | { readonly type: "setSuggestion"; readonly fullText: string; readonly from: number }
  | { readonly type: "accept" | "reject" | "clear" };

declare module "@tiptap/core" {
  interface Storage {
    inlineSuggestion: InlineSuggestionStorage;
  }
  interface Commands<ReturnType> {
    inlineSuggestion: {
      requestSuggestion: () => ReturnType;
      acceptSuggestion: () => ReturnType;
      rejectSuggestion: () => ReturnType;
      clearSuggestion: () => ReturnType;
    };
  }
}

const inlineSuggestionKey = new PluginKey<InlineSuggestionState>("inlineSuggestion");

const MODIFIERS = new Set(["Meta", "Shift", "Control", "Alt"]);

/** Continues a text in grey when its writer pauses. Tab takes the suggestion over, any other key goes on without it. */
export const inlineSuggestion = Extension.create<InlineSuggestionOptions, InlineSuggestionStorage>({
  name: "inlineSuggestion",
  addOptions: () => ({ fetchSuggestion: async () => null }),
  addStorage: () => ({}),

  addCommands() {
    const { storage, editor } = this;
    // Both types have the same effect, as the plugin state drops the suggestion on either. With
    // nothing on show the command answers false, and without `dispatch` it only tells whether it
    // could run.
    const end =
      (type: "reject" | "clear") =>
      ({ tr, state, dispatch }: { tr: Transaction; state: typeof editor.state; dispatch: unknown }) => {
        if (!inlineSuggestionKey.getState(state)?.mode) return false;
        if (dispatch) setMeta(tr, { type });
        return true;
      };
    return {
      requestSuggestion:
        () =>
        ({ dispatch }) =>
          dispatch ? storage.requests?.request() === true : storage.requests !== undefined,
      acceptSuggestion:
        () =>
        ({ tr, state, dispatch }) => {
          const shown = inlineSuggestionKey.getState(state);
          if (!shown?.mode) return false;
          if (!dispatch) return true;
          const { fullText, insertionFrom, context, preview } = shown;
          const insertion = buildSuggestionSlice(editor, fullText, tr.doc, insertionFrom, context);
          if (!insertion) {
            appBridge.logger.warn(
              shown.mode === "inline"
                ? "[Suggestion] Failed to build inline slice"
                : "[Suggestion] Failed to build block slice",
            );
            setMeta(tr, { type: "clear" });
            return true;
          }
          const { from, to, slice } = insertion;
          // The order matters: `placeCursorAfterAccept` reads the first step of the transaction,
          // so the replacement has to be that step. The metadata set at the end keeps the plugin
          // state from following this change like any other edit.
          tr.replace(from, to, slice);
          // When a heading parts the items "one" and "two", the caret goes behind the heading and
          // not into the moved item "two".
          placeCursorAfterAccept(tr, from, to, { avoidListItem: Boolean(preview?.movedRanges.length) });
          setMeta(tr.scrollIntoView(), { type: "accept" });
          return true;
        },
      rejectSuggestion: () => end("reject"),
      clearSuggestion: () => end("clear"),
    };
  },

  addProseMirrorPlugins() {
    const { editor, storage, options } = this;
    const isShown = () => Boolean(inlineSuggestionKey.getState(editor.state)?.mode);
    // A command that does nothing would still draw the editor anew.
    const clear = () => isShown() && editor.commands.clearSuggestion();
    return [
      new Plugin<InlineSuggestionState>({
        key: inlineSuggestionKey,
        state: {
          init: () => NO_SUGGESTION,
          apply(transaction, shown, _before, state) {
            const meta: SuggestionMeta | undefined = transaction.getMeta(inlineSuggestionKey);
            if (meta?.type === "setSuggestion") {
              return showSuggestion(editor, transaction.doc, meta.fullText, meta.from);
            }
            if (meta) return NO_SUGGESTION;
            // A selection change alone returns the same state. Only a changed document under a
            // shown suggestion goes to `followChange`, with the text before it and the state after
            // it.
            const isTouched = shown.mode !== null && transaction.docChanged;
            return isTouched ? followChange(editor, shown, transaction.before, state) : shown;
          },
        },
        props: {
          decorations: (state) =>
            editor.isEditable ? inlineSuggestionKey.getState(state)?.decorations : null,
          handleDOMEvents: {
            keydown(_view, event) {
              // This comes first because each key decides anew whether the next change counts as
              // typed. Tab doesn't, so the text it takes over starts no pause of its own.
              storage.requests?.arm(event);
              if (event.key === "Tab" && isShown() && !event.ctrlKey && !event.metaKey) {
                event.preventDefault();
                event.stopPropagation();
                return editor.commands.acceptSuggestion();
              }
              // Neither a modifier nor a Tab that accepts nothing ends what is shown or pending.
              if (event.key === "Tab" || MODIFIERS.has(event.key)) return false;
              // Dismissing stops the timer and the open request, clearing removes what is already
              // shown. The key itself is left to the editor.
              storage.requests?.dismiss();
              clear();
              return false;
            },
            mousedown() {
              storage.requests?.dismiss();
              clear();
              return false;
            },
          },
        },
        view() {
          const requests = new SuggestionRequests(editor, options.fetchSuggestion, {
            show: (fullText, from) =>
              editor.view.dispatch(setMeta(editor.state.tr, { type: "setSuggestion", fullText, from })),
            clear,
            isShown,
          });
          storage.requests = requests;
          return {
            update: ({ state }, before) => {
              // Documents are immutable, so comparing references is enough to leave out updates
              // that only move the selection.
              if (state.doc !== before.doc) requests.documentChanged();
            },
            destroy: () => requests.destroy(),
          };
        },
      }),
    ];
  },
});

function setMeta(transaction: Transaction, meta: SuggestionMeta): Transaction {
  return transaction.setMeta(inlineSuggestionKey, meta);
}
