import type { KeyboardEvent } from "react";

/** The arrow keys go from item to item, as in every menu. */
export function moveFocusInMenu(event: KeyboardEvent<HTMLElement>): void {
  const step = event.key === "ArrowDown" ? 1 : event.key === "ArrowUp" ? -1 : 0;
  if (step === 0) return;
  const items = [...event.currentTarget.querySelectorAll<Element>("button:not(:disabled)")];
  const current = items.findIndex((item) => item.matches(":focus"));
  const next = items.at(current < 0 && step < 0 ? -1 : (current + step) % items.length);
  if (next instanceof HTMLElement) next.focus();
  event.preventDefault();
}
