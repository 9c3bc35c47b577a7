/*
 * Checks how messages, events and failures of a chat become the status and the sentence for the
 * voice model. A table runs partial chats through the reader, and a separate case covers the two
 * length limits.
 */
import { expect, test } from "vitest";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import type { ChatState } from "@/client/chat/store/chat-state";
import { readVoiceChatStatus } from "./voice-chat-status";

const say = (role: ChatMessage["role"], text: string) =>
  ({ id: text, role, content: [{ type: "text", text }] }) as ChatMessage;

/**
 * The lists start out empty because the reader spreads or searches them without checking that they
 * exist.
 */
function chat(changes: Partial<ChatState>): ChatState {
  return {
    messages: [],
    pendingMessages: [],
    events: [],
    unsentMessages: [],
    ...changes,
  } as unknown as ChatState;
}

const asked = { messages: [say("user", "Count the words")] };
/**
 * The blank last message has to be passed over, and the line breaks have to become one space,
 * which gives "There are 59" in the table.
 */
const answering = { ...asked, pendingMessages: [say("assistant", "There\n\nare 59"), say("assistant", "")] };
const progress = { events: [{ data: { type: "progress", text: "Reading" } }] } as unknown as ChatState;
/**
 * Used in the table with isLoading true and an answer present, to show that a failure outranks
 * both.
 */
const failure = { failedMessage: { wasPersisted: true, errorMessage: "No network" } };

test.each<[string, Partial<ChatState>, boolean, string]>([
  ["idle", {}, false, "There is no visible Korvel task in this chat yet."],
  ["idle", asked, false, "Korvel does not appear to be running now. The latest message was: Count the words"],
  [
    "idle",
    answering,
    false,
    "Korvel does not appear to be running now. The latest answer says: There are 59",
  ],
  ["running", asked, true, "Korvel is still working. I don't have a more detailed progress update yet."],
  ["running", answering, true, "Korvel is still working. The latest visible response is: There are 59"],
  ["running", { ...answering, ...progress }, true, "Korvel is still working. Latest update: Reading"],
  ["failed", { ...answering, ...failure }, true, "The last Korvel task failed: No network"],
])("a chat that is %s is told about: %j", (status, changes, isLoading, spoken_summary) => {
  const told = readVoiceChatStatus(chat(changes), isLoading);
  expect(told).toMatchObject({ status, is_running: status === "running", spoken_summary });
});

test("nobody has to listen to a long answer whole", () => {
  // 10,000 characters, 9,999 once trimmed, so both limits apply: 3,999 characters plus the
  // ellipsis for the answer, 599 plus the ellipsis for the summary.
  const long = { messages: [say("assistant", "word ".repeat(2000))] };
  const { latest_assistant_message, spoken_summary } = readVoiceChatStatus(chat(long), false);
  expect(latest_assistant_message).toHaveLength(4000);
  expect(spoken_summary).toHaveLength(600);
});
