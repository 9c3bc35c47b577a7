import type { TerminalClientMessage, TerminalServerMessage } from "@/api/types";

const MESSAGE_TYPES: ReadonlySet<unknown> = new Set<TerminalServerMessage["type"]>([
  "ready",
  "error",
  "ping",
]);

/** Reads a text that the service sends: one of its messages, or else output of the shell. */
export function readTerminalFrame(text: string): TerminalServerMessage | { type: "output"; text: string } {
  const output = { type: "output", text } as const;
  // Most is output, and not worth an attempt.
  if (!text.trimStart().startsWith("{")) return output;
  try {
    const message = JSON.parse(text);
    return MESSAGE_TYPES.has(message.type) ? message : output;
  } catch {
    return output;
  }
}

export function terminalMessage(message: TerminalClientMessage): string {
  return JSON.stringify(message);
}
