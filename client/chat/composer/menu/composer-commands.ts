/*
 * Builds both commands once when the module loads and hands out those that are enabled.
 */
import type { ComposerAction } from "@/client/chat/composer/field/composer-action";

const COMPACT = command("compact", "Summarize the chat so far to make room for more");
const USAGE = command("usage", "Show the credits that this chat used");

/** The commands that the chat itself obeys. */
export function composerCommands({ usageEnabled }: { readonly usageEnabled: boolean }): ComposerAction[] {
  return usageEnabled ? [COMPACT, USAGE] : [COMPACT];
}

function command(name: string, description: string): ComposerAction {
  // The name carries no slash; the menu row puts the sign in front.
  return { type: "built_in", name, description, submitOnSelect: true };
}
