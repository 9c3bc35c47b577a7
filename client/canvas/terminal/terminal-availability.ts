export type TerminalUnavailableReason = "view-only" | "mobile" | "no-chat";

/** The chat whose shell the terminal opens, or why there is none. */
export type TerminalAvailability =
  { readonly chatId: string } | { readonly unavailableReason: TerminalUnavailableReason };

export const TERMINAL_UNAVAILABLE_TEXTS: Readonly<Record<TerminalUnavailableReason, string>> = {
  "view-only": "You need edit access to this canvas",
  mobile: "Open the desktop app on a wider window",
  "no-chat": "Start a chat to use the terminal",
};
