const INTERACTIVE = 'button, input, select, textarea, [role="button"], [role="menuitem"], [data-interactive]';

/** Whether a click here is meant for a control. Any element can opt in with `data-interactive`. */
export function isInteractiveElement(element: Element): boolean {
  return element.closest(INTERACTIVE) !== null;
}

/** Whether the element lies in a list, menu or popover that floats beside its trigger. */
export function isInsidePopupContent(element: Element): boolean {
  // The headless parts write the place of a popup on it; nothing else carries both attributes.
  return element.closest("[data-side][data-align]") !== null;
}
