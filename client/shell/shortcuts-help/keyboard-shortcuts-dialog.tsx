import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp } from "@/client/core/device/device";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { useLateDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";
import { useShortcutsHelp } from "./shortcuts-help-provider";

const sheet = lateModule(() => import("./shortcuts-sheet"));

/** Opens the list of keyboard shortcuts by key and from the application menu. Mounted once. */
export function KeyboardShortcutsDialog() {
  const { isOpen, open, toggle } = useShortcutsHelp();
  // In the desktop client the application menu has the key.
  useKeyboardShortcuts(isDesktopApp() ? undefined : getShortcutBinding("shortcutsHelp", toggle));
  useBridgeEvent("open-shortcuts-help", open);
  return isOpen ? <OpenSheet /> : null;
}

function OpenSheet() {
  const { setOpen } = useShortcutsHelp();
  const close = () => setOpen(false);
  const module = useLateDialog(sheet, close);
  return module ? <module.ShortcutsSheet onClose={close} /> : null;
}
