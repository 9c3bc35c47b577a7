/*
 * Checks the line about who is typing or dictating, from awareness states through peopleInChat to
 * presenceText.
 */
import { expect, test } from "vitest";
import type { AwarenessState } from "@/client/editor/collaboration/provider/awareness-state";
import { peopleInChat, presenceText } from "./chat-presence";

function present(...users: [name: string, typingIn?: string, dictatingIn?: string][]) {
  const states = users.map(([name, isTypingInChat, isDictatingInChat], index): [number, AwarenessState] => [
    index,
    { user: { id: name, name, color: "red", isTypingInChat, isDictatingInChat } },
  ]);
  // The state without a user must be skipped. Ids equal names, so two entries for Ana are one
  // person with two windows, and "Me" is left out.
  return presenceText(peopleInChat(new Map([...states, [99, {}]]), "chat_1", "Me"));
}

// Dictating wins when Ana does both, typing is named first whatever the order, and from three
// people on the activity no longer counts.
test.each([
  ["", [["Me", "chat_1"], ["Ana", "chat_2"], ["Ben"]]],
  [
    "Ana is typing...",
    [
      ["Ana", "chat_1"],
      ["Ana", "chat_1"],
    ],
  ],
  ["Ana is dictating...", [["Ana", "chat_1", "chat_1"]]],
  [
    "Ben is typing, Ana is dictating...",
    [
      ["Ana", undefined, "chat_1"],
      ["Ben", "chat_1"],
    ],
  ],
  [
    "Ana and Ben are typing...",
    [
      ["Ana", "chat_1"],
      ["Ben", "chat_1"],
    ],
  ],
  [
    "Several people are typing...",
    [
      ["Ana", "chat_1"],
      ["Ben", "chat_1"],
      ["Mila", undefined, "chat_1"],
    ],
  ],
] as [string, [string, string?, string?][]][])("%j", (text, users) => {
  expect(present(...users)).toBe(text);
});
