/*
 * Hashes a key into one of a fixed list of accent names, and tells whether a key has an entry of
 * its own in the icon registry.
 */
import { feedIcons } from "./registry";

const ACCENTS = [
  "blue",
  "amber",
  "green",
  "coral",
  "pink",
  "lavender",
  "teal",
  "sky",
  "lime",
  "fuchsia",
] as const;

export type FeedAccent = (typeof ACCENTS)[number];

export const feedKindEmoji = { alert: "🚨", idea: "✨", update: "📣" } as const;

/** The same colour for the same text, everywhere and always. */
export function feedAccentColor(key: string): FeedAccent {
  let hash = 2166136261;
  for (let index = 0; index < key.length; index++) {
    hash = Math.imul(hash ^ key.charCodeAt(index), 16777619);
  }
  // `Math.imul` gives a signed number; `>>> 0` makes it unsigned, so the index can't be negative.
  return ACCENTS[(hash >>> 0) % ACCENTS.length] ?? "blue";
}

export function isKnownFeedIcon(key: string): boolean {
  return Object.hasOwn(feedIcons, key);
}
