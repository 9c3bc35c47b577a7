import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";

/** Calls `find` for the keys that search a page, and answers the shortcut that a Mac shows for them. */
export function useFindShortcuts(find: () => void, isEnabled = true) {
  const findOnMac = getShortcutBinding("findInCanvasMac", find);
  useKeyboardShortcuts(isEnabled ? [findOnMac, getShortcutBinding("findInCanvasOther", find)] : []);
  return findOnMac;
}
