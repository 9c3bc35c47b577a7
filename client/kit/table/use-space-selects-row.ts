import type { RefObject } from "react";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";

/** What does something of its own when Space is pressed on it. */
const TAKES_SPACE =
  'a[href], button, summary, [role="button"], [role="link"], [role="checkbox"], [role="radio"], [role="switch"], [role="tab"], [role="option"], [role^="menuitem"], [data-interactive]';

/** Space toggles the row under the pointer, unless a control that has the focus wants the key. */
export function useSpaceSelectsRow(
  container: RefObject<Element | null>,
  isEnabled: boolean,
  toggleRow: (rowId: string, event: KeyboardEvent) => void,
): void {
  const binding = getShortcutBinding("selectRow", (event) => {
    if (event.defaultPrevented || isControl(event.target)) return;
    // The page knows what lies under the pointer, also after a scroll and when rows come or go.
    const row = container.current?.querySelector<HTMLElement>("tr[data-row-id]:hover");
    if (!row?.dataset.rowId) return;
    event.preventDefault();
    toggleRow(row.dataset.rowId, event);
  });
  useKeyboardShortcuts(isEnabled && binding ? { ...binding, preventDefault: false } : undefined);
}

function isControl(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest(TAKES_SPACE) !== null;
}
