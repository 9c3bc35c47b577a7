import { isMacPlatform } from "@/client/core/device/device";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";

/** The keys for back and forward. Arrows do it on macOS only: elsewhere Ctrl moves the cursor by words with them. */
export function useHistoryShortcuts(goBack: () => void, goForward: () => void): void {
  const isMac = isMacPlatform();
  useKeyboardShortcuts([
    getShortcutBinding("navigateBack", goBack),
    getShortcutBinding("navigateForward", goForward),
    isMac ? getShortcutBinding("navigateBackArrow", goBack) : undefined,
    isMac ? getShortcutBinding("navigateForwardArrow", goForward) : undefined,
  ]);
}
