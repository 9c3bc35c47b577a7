/*
 * Tests the functions behind the reactions without drawing anything: how they are counted over
 * several messages, which messages a click changes, how reactors are named, and how frequent emoji
 * are filled up. The first two share the `answer` fixture.
 */
import { expect, test } from "vitest";
import type { User } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { shownFrequentEmoji } from "./frequent-emoji";
import { describeReactors, messagesToChange, reactionEntries } from "./reactions";

/**
 * The empty list for "👀" and the message without `reactions` are both there to show that neither
 * yields an entry.
 */
const answer: Pick<ChatMessage, "id" | "reactions">[] = [
  { id: "1", reactions: { "👍": ["ana", "ben"], "🎉": ["korvel"], "👀": [] } },
  { id: "2", reactions: { "👍": ["ben", "eva"] } },
  { id: "3" },
];

test("reactions to one answer are counted together, each person once", () => {
  // "👍" has four ids over two messages, but "ben" is in both, so the count is 3.
  expect(reactionEntries(answer, "eva")).toEqual([
    { emoji: "👍", count: 3, reactorIds: ["ana", "ben", "eva"], active: true, byKorvel: false },
    { emoji: "🎉", count: 1, reactorIds: ["korvel"], active: false, byKorvel: true },
  ]);
});

// "ben" has "👍" on messages 1 and 2, "🎉" is only on 1, and "🚀" is nowhere, which leaves the last
// message.
test.each([
  ["takes it back everywhere", "👍", "ben", false, ["1", "2"]],
  ["joins the others at the last message that has it", "🎉", "ben", true, ["1"]],
  ["puts a new one on the last message", "🚀", "ben", true, ["3"]],
])("a click %s", (_, emoji, viewerId, active, ids) => {
  const change = messagesToChange(answer, emoji, viewerId);
  expect([change.active, change.targets.map(({ id }) => id)]).toEqual([active, ids]);
});

// "x", "y" and "z" are missing from the map of users, so they are only counted. The last row has
// seven ids for at most six names: as someone is left over, the sixth name gives way too, which
// makes five names and 2 others.
test.each([
  [["ana", "me", "korvel"], "You, Korvel, and Ana"],
  [["x"], "1 person"],
  [["x", "y", "z"], "3 people"],
  [["me", "x", "y"], "You and 2 others"],
  [["me", "korvel", "ana", "b", "c", "d", "e"], "You, Korvel, Ana, b, c, and 2 others"],
])("%j are called by their names as far as they are known", (ids, text) => {
  const known = ["ana", "b", "c", "d", "e"].map((id): [string, User] => [
    id,
    { id, type: "user", full_name: id === "ana" ? "Ana" : id },
  ]);
  expect(describeReactors(ids, "me", new Map(known))).toBe(text);
});

// "🔥" is a default as well and must not come twice: two used emoji and the 15 other defaults make
// 17, cut to 16.
test("one's own emoji come first among the frequent ones", () => {
  const shown = shownFrequentEmoji(["🦊", "🔥"]);
  expect([shown.slice(0, 3), shown.length, shown.filter((emoji) => emoji === "🔥").length]).toEqual([
    ["🦊", "🔥", "👍"],
    16,
    1,
  ]);
});
