import { type ReactNode, useState } from "react";
import { CommandDialogContext } from "@/client/core/ui/command-dialog";

/** Keeps whether the window's command palette is open, for the palette and for every view that opens it. */
export function CommandDialogProvider({ children }: { children: ReactNode }) {
  const [isOpen, setIsOpen] = useState(false);
  const state = {
    isOpen,
    open: () => setIsOpen(true),
    close: () => setIsOpen(false),
    toggle: () => setIsOpen((wasOpen) => !wasOpen),
  };
  return <CommandDialogContext value={state}>{children}</CommandDialogContext>;
}
