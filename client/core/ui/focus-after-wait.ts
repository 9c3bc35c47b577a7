type Part = Element | null | undefined;

/**
 * Whether what comes after a wait may move the focus: only if it is still in the part that asked, or nowhere. Somebody
 * who has gone on elsewhere keeps it there, and with it the letters that are being typed.
 *
 * @param askers The parts of the page whose own business it is, such as the dialog that was waiting.
 */
export function isFocusFree(...askers: readonly Part[]): boolean {
  const { activeElement, body } = document;
  if (!activeElement || activeElement === body || !activeElement.checkVisibility()) return true;
  // A page as a whole, or its heading, has it for those who have just come there.
  if (activeElement.matches("main, h1[tabindex='-1']")) return true;
  // A page on which nothing of its own had the focus asked for nothing.
  return askers.some((asker) => !asker?.matches("body, main") && asker?.contains(activeElement));
}

/** Gives an element the focus after a wait, if that is still free. Tells whether it did. */
export function focusAfterWait(element: HTMLElement | null | undefined, ...askers: readonly Part[]): boolean {
  if (!element || !isFocusFree(element, ...askers)) return false;
  element.focus({ preventScroll: true });
  return true;
}

/** A question that somebody has answered closes only then: what comes of the answer asks in its place. */
export function answeredQuestion(): Element | null {
  return document.querySelector("[role=alertdialog]");
}
