import type { KeyboardEvent } from "react";

/** Marks a row whose buttons are reached from its link by the arrow keys: the Tab key stops once at each row. */
export const ROW_OF_STOPS = { "data-sidebar-row": "" };

/** Moves the focus among a row's link and buttons as they stand beside each other. */
export function moveInRow(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return;
  const { target } = event;
  if (!(target instanceof HTMLElement) || event.ctrlKey || event.metaKey || event.altKey || event.shiftKey)
    return;
  const row = target.closest("[data-sidebar-row]");
  const stops = [...(row?.querySelectorAll<HTMLElement>("a[href], button:enabled") ?? [])].sort(
    (one, other) => middleOf(one) - middleOf(other),
  );
  const place = stops.indexOf(target);
  const next = place < 0 ? undefined : stops[event.key === "ArrowRight" ? place + 1 : place - 1];
  if (!next) return;
  event.preventDefault();
  next.focus();
}

/** The link takes the whole row, under its buttons. */
function middleOf(element: HTMLElement): number {
  const { left, right } = element.getBoundingClientRect();
  return (left + right) / 2;
}
