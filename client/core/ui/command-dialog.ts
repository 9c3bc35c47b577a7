import { createContext, use } from "react";

/** Whether the command palette is open, with what changes it. */
export interface CommandDialogState {
  readonly isOpen: boolean;
  readonly open: () => void;
  readonly close: () => void;
  readonly toggle: () => void;
}

/** Filled by the palette's provider around the window's pages. */
export const CommandDialogContext = createContext<CommandDialogState | null>(null);

export function useCommandDialog(): CommandDialogState {
  const state = use(CommandDialogContext);
  if (!state) throw new Error("useCommandDialog must be used within a CommandDialogProvider");
  return state;
}
