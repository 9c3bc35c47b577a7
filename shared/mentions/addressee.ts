import { parseMentionTokens } from "./mention-tokens";

/**
 * Whether a message in a chat of several people speaks to one of them and not to the assistant: it begins with their
 * name and doesn't mention the assistant anywhere.
 */
export function speaksToPeople(text: string): boolean {
  const pieces = parseMentionTokens(text.trim());
  const mentions = pieces.filter((piece) => typeof piece !== "string");
  return typeof pieces[0] !== "string" && mentions.every(({ kind }) => kind !== "agent");
}
