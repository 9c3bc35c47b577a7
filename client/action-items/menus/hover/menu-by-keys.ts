const CONTROLS = 'a[href], button, input, [tabindex="0"]';

/** Lets Tab reach a menu behind the last control of its card, and go on from there with what follows the card. */
export function joinMenuToCard(card: HTMLElement, menu: HTMLElement): () => void {
  const listeners = new AbortController();
  const enter = (event: KeyboardEvent) => {
    const [first] = controlsIn(menu);
    if (event.key !== "Tab" || event.shiftKey || !first || event.target !== controlsIn(card).at(-1)) return;
    event.preventDefault();
    first.focus();
  };
  const leave = (event: KeyboardEvent) => {
    const controls = controlsIn(menu);
    const edge = event.shiftKey ? controls[0] : controls.at(-1);
    if (event.key !== "Tab" || event.target !== edge) return;
    // Forward, the browser itself goes on from the card's last control.
    if (event.shiftKey) event.preventDefault();
    controlsIn(card).at(-1)?.focus();
  };
  card.addEventListener("keydown", enter, { signal: listeners.signal });
  menu.addEventListener("keydown", leave, { signal: listeners.signal });
  return () => listeners.abort();
}

/** Takes a card away; the keys go on in the one beside it. */
export function leaveCardByKeys(card: HTMLElement | null, remove: () => void): void {
  const next = card?.nextElementSibling ?? card?.previousElementSibling;
  remove();
  if (!card?.isConnected && next instanceof HTMLElement) controlsIn(next)[0]?.focus();
}

function controlsIn(element: HTMLElement): HTMLElement[] {
  return [...element.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) => control.tabIndex >= 0 && !control.matches(":disabled") && control.checkVisibility(),
  );
}
