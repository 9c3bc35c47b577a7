import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { useCommandDialog } from "@/client/core/ui/command-dialog";
import { lateModule, useLateModule } from "@/client/kit/late-module";

const palette = lateModule(() => import("./palette-dialog"));

/** Opens the command palette by keyboard, and shows it while it is open. Mounted once. */
export function CommandPalette() {
  const { isOpen, toggle } = useCommandDialog();
  useKeyboardShortcuts(getShortcutBinding("cmdk", toggle));
  return isOpen ? <OpenPalette /> : null;
}

function OpenPalette() {
  const module = useLateModule(palette);
  return module ? <module.PaletteDialog /> : null;
}
