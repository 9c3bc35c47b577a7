const OPENING = "[The user dismissed the following prompts without answering:";

/** Tells the assistant which of its questions the user closed. It stands before a message's words and isn't one of them. */
export function dismissedPromptsNote(prompts: readonly string[]): string {
  return `${OPENING} ${prompts.map((prompt) => `"${prompt}"`).join(", ")}]`;
}

export function isDismissedPromptsNote(text: string): boolean {
  return text.startsWith(OPENING);
}
