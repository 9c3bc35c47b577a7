import type { Editor } from "@tiptap/core";
import { Selection } from "@tiptap/pm/state";
import { markdownField, textField } from "@/shared/document/schema/action-items/field-nodes";

const TEXTS = [textField, markdownField].map(({ name }) => `.${name}:not(.readonly)`).join();
const CONTROLS = `${TEXTS}, [tabindex="0"], a[href], button:not(:disabled), input:not(:disabled)`;

/**
 * Goes from the text that somebody writes in to the next control of the cards, as in any form. The browser would begin
 * at the first one of the whole document.
 */
export function moveBetweenControls(editor: Editor, direction: 1 | -1): boolean {
  const { view, state } = editor;
  const { node } = view.domAtPos(state.selection.from);
  const current = (node instanceof Element ? node : node.parentElement)?.closest(TEXTS);
  const controls = [...view.dom.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (each) => each.offsetParent !== null && (each === current || !current?.contains(each)),
  );
  const next = current && controls[controls.indexOf(current as HTMLElement) + direction];
  // At either end the text stays: Escape leaves it.
  if (!next) return true;
  if (!next.matches(TEXTS)) {
    next.focus();
    return true;
  }
  const start = state.doc.resolve(view.posAtDOM(next, 0));
  view.dispatch(state.tr.setSelection(Selection.near(start)).scrollIntoView());
  return true;
}
