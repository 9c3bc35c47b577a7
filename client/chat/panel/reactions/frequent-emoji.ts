/** Fills two rows of the picker. */
const MIN_SHOWN = 16;

/** The emoji offered to people who have no habits yet, by name. */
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

/** The emoji that the viewer uses most, filled up with usual ones. */
export function shownFrequentEmoji(used: readonly string[]): string[] {
  const others = [...DEFAULT_EMOJI.keys()].filter((emoji) => !used.includes(emoji));
  return [...used, ...others].slice(0, Math.max(used.length, MIN_SHOWN));
}

export function emojiName(emoji: string): string | undefined {
  return DEFAULT_EMOJI.get(emoji);
}
