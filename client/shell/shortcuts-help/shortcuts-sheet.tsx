/*
 * Shows the shortcuts in a sheet that is open from its first rendering and holds no open state of
 * its own. A request to close goes up to the parent through onClose, and the sheet goes away once
 * the parent stops rendering it.
 */
import { listHelpShortcuts } from "@/client/core/shortcuts/shortcuts";
import { KeyboardShortcutKeys } from "@/client/kit/keys/keyboard-shortcut-keys";
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle } from "@/client/kit/overlays/sheet";

/** Lists every shortcut that works on this device, as long as it is mounted. */
export function ShortcutsSheet({ onClose }: { readonly onClose: () => void }) {
  // As open is fixed to true, a change reported by the sheet is taken as a wish to close, and the
  // new value it passes isn't looked at.
  return (
    <Sheet open onOpenChange={onClose}>
      <SheetContent className="inset-y-4 right-4 h-auto w-80 min-w-80 max-w-[85vw] gap-0 overflow-hidden rounded-xl border-0 bg-popover">
        <SheetHeader className="gap-0.5 pr-12">
          <SheetTitle>Keyboard shortcuts</SheetTitle>
          <SheetDescription>All shortcuts available on this device.</SheetDescription>
        </SheetHeader>
        <ul className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
          {listHelpShortcuts().map(({ name, label, binding }) => (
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
