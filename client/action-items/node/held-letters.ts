import { type EditorState, Plugin, PluginKey } from "@tiptap/pm/state";
import { isBusy } from "./selection-guard";

interface HeldLetters {
  readonly actionItemId: string;
  /** From the card's beginning: nothing in it changes as long as it is busy. */
  readonly offset: number;
  readonly text: string;
}

/**
 * Keeps what somebody types in a card while a colleague has something done with it. It is written once the change stands
 * open again; with one that was decided it has no meaning any more.
 */
export function heldLetters() {
  let held: HeldLetters | undefined;
  return new Plugin({
    key: new PluginKey("heldLetters"),
    props: {
      handleTextInput({ state: { selection } }, _, to, text) {
        const { $from } = selection;
        if (!isBusy($from)) return false;
        const { actionItemId } = $from.node(1).attrs;
        const before = held?.actionItemId === actionItemId ? held : undefined;
        held = {
          actionItemId,
          offset: before?.offset ?? to - $from.before(1),
          text: (before?.text ?? "") + text,
        };
        return true;
      },
    },
    view: () => ({
      update(view) {
        if (!held || (findCard(view.state, held)?.isBusy ?? false)) return;
        const { offset, text } = held;
        const letters = held;
        held = undefined;
        // The change that frees the card is still being drawn, and others wouldn't hear of one in the middle of it.
        queueMicrotask(() => {
          const card = view.isDestroyed ? undefined : findCard(view.state, letters);
          if (card?.isOpen) view.dispatch(view.state.tr.insertText(text, card.position + offset));
        });
      },
    }),
  });
}

function findCard({ doc }: EditorState, { actionItemId }: HeldLetters) {
  let position = 0;
  for (const card of doc.children) {
    if (card.attrs.actionItemId === actionItemId) {
      return { position, isBusy: isBusy(doc.resolve(position + 1)), isOpen: !card.attrs.actionItem?.result };
    }
    position += card.nodeSize;
  }
  return undefined;
}
