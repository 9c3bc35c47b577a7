/** Gives the focus to an element if what had it is gone, or is only a question that is closing. */
export function takeLostFocus(element: HTMLElement | null): void {
  const { activeElement } = document;
  if (activeElement === document.body || activeElement?.closest("[role=alertdialog]")) {
    element?.focus({ preventScroll: true });
  }
}
