/*
 * Runs `isEmoji` over a full emoji list and over texts that must fail.
 */
import emojis from "emojibase-data/en/data.json" with { type: "json" };
import { expect, test } from "vitest";
import { isEmoji } from "./emoji";

test("every emoji that people can pick is one, in all its skin tones", () => {
  const all = emojis.flatMap(({ emoji, skins = [] }) => [emoji, ...skins.map((skin) => skin.emoji)]);
  // An empty list would pass the next check, so its size is checked first.
  expect(all.length).toBeGreaterThan(3000);
  expect(all.filter((emoji) => !isEmoji(emoji))).toEqual([]);
});

test.each(["", "a", "7", "🚀🚀", "🚀 up", "A name that lies over the rows around it"])(
  "%j is none",
  (text) => {
    expect(isEmoji(text)).toBe(false);
  },
);
