import { useState } from "react";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { isDesktopApp } from "@/client/core/device/device";
import { getShortcutBinding, listHelpShortcuts } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { KeyboardShortcutKeys } from "@/client/kit/keys/keyboard-shortcut-keys";
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle } from "@/client/kit/overlays/sheet";
import { useShortcutsHelp } from "./shortcuts-help-provider";

/** Lists every shortcut that works on this device. Mounted once. */
export function KeyboardShortcutsDialog() {
  const { isOpen, open, setOpen, toggle } = useShortcutsHelp();
  const [shortcuts] = useState(() => listHelpShortcuts());
  // In the desktop client the application menu has the key.
  useKeyboardShortcuts(isDesktopApp() ? undefined : getShortcutBinding("shortcutsHelp", toggle));
  useBridgeEvent("open-shortcuts-help", open);

  return (
    <Sheet open={isOpen} onOpenChange={(nowOpen) => setOpen(nowOpen)}>
      <SheetContent className="inset-y-4 right-4 h-auto w-80 min-w-80 max-w-[85vw] gap-0 overflow-hidden rounded-xl border-0 bg-popover">
        <SheetHeader className="gap-0.5 pr-12">
          <SheetTitle>Keyboard shortcuts</SheetTitle>
          <SheetDescription>All shortcuts available on this device.</SheetDescription>
        </SheetHeader>
        <ul className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
          {shortcuts.map(({ name, label, binding }) => (
            <li
              key={name}
              className="flex min-h-9 items-center justify-between gap-4 border-border border-t text-sm"
            >
              {label}
              <KeyboardShortcutKeys binding={binding} />
            </li>
          ))}
        </ul>
      </SheetContent>
    </Sheet>
  );
}
