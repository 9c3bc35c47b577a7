import { useSession } from "@/client/core/session/session";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { useCommandDialog } from "@/client/core/ui/command-dialog";
import { useLateDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";

const palette = lateModule(() => import("./palette-dialog"));

/** Opens the command palette by keyboard, and shows it while it is open. Mounted once. */
export function CommandPalette() {
  return useSession().user ? <SignedInPalette /> : null;
}

function SignedInPalette() {
  const { isOpen, close, toggle } = useCommandDialog();
  useKeyboardShortcuts(getShortcutBinding("cmdk", toggle));
  // Loaded before it is asked for: people type on while it opens.
  const module = useLateDialog(palette, close, isOpen);
  return isOpen && module ? <module.PaletteDialog /> : null;
}
