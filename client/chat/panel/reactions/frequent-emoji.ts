/** Fills two rows of the picker. */
const MIN_SHOWN = 16;

/** What people react with before they have habits, by name. */
const DEFAULT_EMOJI: ReadonlyMap<string, string> = new Map([
  ["👍", "Thumbs up"],
  ["❤️", "Red heart"],
  ["😂", "Tears of joy"],
  ["🎉", "Party popper"],
  ["🙏", "Folded hands"],
  ["👀", "Eyes"],
  ["🔥", "Fire"],
  ["✅", "Check mark"],
  ["🙌", "Raising hands"],
  ["👏", "Clapping hands"],
  ["🚀", "Rocket"],
  ["💯", "Hundred points"],
  ["🤔", "Thinking face"],
  ["😮", "Surprised face"],
  ["😢", "Crying face"],
  ["👎", "Thumbs down"],
]);

/** What the viewer uses most, filled up with what everybody uses. */
export function shownFrequentEmoji(used: readonly string[]): string[] {
  const others = [...DEFAULT_EMOJI.keys()].filter((emoji) => !used.includes(emoji));
  return [...used, ...others].slice(0, Math.max(used.length, MIN_SHOWN));
}

export function emojiName(emoji: string): string | undefined {
  return DEFAULT_EMOJI.get(emoji);
}
