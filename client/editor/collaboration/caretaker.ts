import type { Editor } from "@tiptap/core";
import { Plugin, type PluginKey, type Transaction } from "@tiptap/pm/state";
import type { KorvelCollaborationProvider } from "./provider/collaboration-provider";

/** The usual delay: by then everybody who has just opened the document knows of the others there. */
const SETTLED_MS = 1500;

interface CaretakerTask {
  readonly key: PluginKey;
  /** The time from a change, or from somebody's leaving, until the document is tidied. */
  readonly delayMs?: number;
  /** The change that tidies the document as it is now; null when it is tidy. Nobody can undo it. */
  readonly tidy: (editor: Editor) => Transaction | null;
}

/**
 * Does now and then what any window in a document could do, in one of them alone: each would do it once more. It falls
 * to the one with the lowest id of those that may change the document.
 */
export function caretaker(editor: Editor, { key, delayMs = SETTLED_MS, tidy }: CaretakerTask): Plugin {
  return new Plugin({
    key,
    view(view) {
      let timer: ReturnType<typeof setTimeout> | undefined;
      let wasEditable = editor.isEditable;
      const plan = () => {
        timer ??= setTimeout(run, delayMs);
      };
      const run = () => {
        timer = undefined;
        tellWhetherEditable(editor);
        if (!isCaretaker(editor)) return;
        // Until the others' changes are here, it may be done already. They come with the connection.
        if (provider?.synced === false) return;
        if (view.composing) return plan();
        const transaction = tidy(editor);
        if (transaction?.docChanged) view.dispatch(transaction.setMeta("addToHistory", false));
      };
      const provider = providerOf(editor);
      const awareness = provider?.awareness;
      const follow = ({ removed }: { readonly removed: readonly number[] }) => {
        if (removed.length > 0) plan();
      };
      awareness?.on("change", follow);
      provider?.on("synced", plan);
      tellWhetherEditable(editor);
      plan();
      return {
        update(_, before) {
          if (before.doc !== view.state.doc || wasEditable !== editor.isEditable) plan();
          wasEditable = editor.isEditable;
        },
        destroy() {
          awareness?.off("change", follow);
          provider?.off("synced", plan);
          clearTimeout(timer);
        },
      };
    },
  });
}

export function providerOf({ extensionManager }: Editor): KorvelCollaborationProvider | undefined {
  const shared = extensionManager.extensions.find(({ name }) => name === "collaboration");
  return shared?.options.provider ?? undefined;
}

function tellWhetherEditable(editor: Editor): void {
  const provider = providerOf(editor);
  if (provider?.awareness?.getLocalState()?.canEdit === editor.isEditable) return;
  provider?.setAwarenessField("canEdit", editor.isEditable);
}

function isCaretaker(editor: Editor): boolean {
  if (!editor.isEditable) return false;
  const provider = providerOf(editor);
  if (!provider) return true;
  const editors = [...provider.getAwarenessStates()].filter(([, { canEdit }]) => canEdit);
  return provider.document.clientID === Math.min(...editors.map(([clientId]) => clientId));
}
