/*
 * Keeps a single boolean in React state and shares it through context with the functions that
 * change it. The menu entry, the key and the dialog that read it through the hook therefore act on
 * the same value.
 */
import { createContext, type ReactNode, use, useState } from "react";

interface ShortcutsHelp {
  readonly isOpen: boolean;
  readonly open: () => void;
  readonly setOpen: (isOpen: boolean) => void;
  readonly toggle: () => void;
}

const ShortcutsHelpContext = createContext<ShortcutsHelp | null>(null);

/** Keeps whether the window shows its list of keyboard shortcuts. */
export function ShortcutsHelpProvider({ children }: { readonly children: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  const help = {
    isOpen,
    open: () => setOpen(true),
    setOpen,
    // Works from the latest state, so two toggles in one batch cancel out.
    toggle: () => setOpen((wasOpen) => !wasOpen),
  };
  return <ShortcutsHelpContext value={help}>{children}</ShortcutsHelpContext>;
}

export function useShortcutsHelp(): ShortcutsHelp {
  const help = use(ShortcutsHelpContext);
  if (!help) throw new Error("useShortcutsHelp must be used within a ShortcutsHelpProvider");
  return help;
}
