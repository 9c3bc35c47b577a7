import type { Editor } from "@tiptap/core";
import { findActionItemNodeById } from "@/client/action-items/node/find-action-item";

/**
 * For somebody who has pressed a button of a card by the keys: it goes while the work is done, and the next Tab would
 * begin at the first card of all. Gives the way back into the card, for those who haven't gone on elsewhere meanwhile.
 */
export function focusReturner(editor: Editor, actionItemId: string): () => void {
  const pressed = document.activeElement;
  if (!pressed?.matches("button:focus-visible") || !cardOf(editor, actionItemId)?.contains(pressed)) {
    return () => {};
  }
  const goneOn = new AbortController();
  for (const event of ["keydown", "pointerdown"]) {
    window.addEventListener(event, () => goneOn.abort(), { signal: goneOn.signal, capture: true });
  }
  return () => {
    if (goneOn.signal.aborted) return;
    goneOn.abort();
    const buttons = cardOf(editor, actionItemId)?.querySelectorAll<HTMLElement>("button[data-action]") ?? [];
    const last = [...buttons].findLast((button) => button.checkVisibility());
    last?.focus({ preventScroll: true });
  };
}

function cardOf(editor: Editor, actionItemId: string): HTMLElement | null {
  const found = editor.isDestroyed ? undefined : findActionItemNodeById(editor, actionItemId);
  const dom = found && editor.view.nodeDOM(found.pos - 1);
  return dom instanceof HTMLElement ? dom : null;
}
