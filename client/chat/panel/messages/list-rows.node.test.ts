/*
 * Checks how a transcript becomes list rows: who is named, how far rows stand apart, when a time
 * shows, and what the line below a running turn says. Messages pass through the real transcript
 * builder instead of being written as items by hand, so a change there can fail these tests too.
 */
import { expect, test } from "vitest";
import type { ChatAttachment, ChatContentBlock } from "@/api/types";
import type { ChatMessage } from "@/client/chat/store/chat-message";
import { buildChatTranscriptItems } from "@/client/chat/transcript/build-transcript";
import { MINUTE_MS } from "@/shared/durations";
import { computeIdentityHeaders, listRows } from "./list-rows";
import { liveTurn } from "./live-turn";

const CREATED_MS = Date.parse("2027-01-04T12:00:00Z");

const text = (words: string): ChatContentBlock => ({ type: "text", text: words });
const attached = (attachment: ChatAttachment): ChatContentBlock => ({ type: "attachment", attachment });
const skill = attached({ type: "skill", canvas_id: "c", skill_name: "Notes" });
const trigger = attached({ type: "trigger_context", kind: "schedule" });
/**
 * Ends up in a rail, on which the gap of 24 and the handed-off turn below rest.
 */
const step: ChatContentBlock = { type: "tool_use", id: "t", name: "search", input: {} };

/**
 * Minutes count from CREATED_MS, not from the message before.
 */
function said(id: string, role: ChatMessage["role"], content: ChatContentBlock[], minutes = 0): ChatMessage {
  return { id, role, created_at: new Date(CREATED_MS + minutes * MINUTE_MS).toISOString(), content };
}

// The arrays hold one flag per item, in block order. With the file at 0 and the words at 1, the
// file takes the name and the words lose it. With the words first, the defaults stay: false for
// attachments, true for messages.
test.each([
  ["files alone", [skill], [true], [true]],
  ["files before words", [skill, text("Look")], [true, false], [true, false]],
  ["words before files", [text("Look"), skill], [false, false], [true, true]],
  ["words alone", [text("Look")], [false], [true]],
])("a message of %s names its sender once", (_, content, attachmentHeader, messageHeader) => {
  const items = buildChatTranscriptItems([said("1", "user", content)], false);
  expect(computeIdentityHeaders(items)).toEqual({ attachmentHeader, messageHeader });
});

test("rows stand closer the more they belong together", () => {
  const messages = [
    said("1", "user", [trigger, skill, skill]),
    said("2", "assistant", [step]),
    said("3", "assistant", [attached({ type: "canvas_history", history_id: "h" })]),
    said("4", "assistant", [{ ...step, id: "u" }]),
  ];
  const rows = listRows(buildChatTranscriptItems(messages, false));
  // 4 follows the trigger context and 8 a file of the same message, 32 parts user and assistant,
  // then 8 stands before an item and 24 before a rail. No row is a text, so spaceBelow takes
  // nothing off.
  expect(rows.map(({ gapPx }) => gapPx)).toEqual([0, 4, 8, 32, 8, 24]);
  expect(rows.map((row) => row.showKorvelIdentity)).toEqual([false, false, false, true, false, false]);
});

test("a chat says when it went on after an hour, once a message", () => {
  const messages = [
    said("1", "user", [text("Hi")]),
    said("2", "assistant", [text("Hello")], 1),
    said("3", "user", [text("And?")], 59),
    said("4", "user", [skill, text("Still there?")], 119),
  ];
  const rows = listRows(buildChatTranscriptItems(messages, false));
  // The third message comes 58 minutes after the second, too soon. The fourth comes exactly 60
  // after the third, which is enough. Its words follow a file of the same message, so they don't
  // repeat the time.
  expect(rows.map((row) => row.showUserTimestamp)).toEqual([false, false, false, true, false]);
});

test("a running turn is spoken for by its rail, or by the line below it", () => {
  const asked = [said("1", "user", [text("Hi")])];
  const turn = (messages: ChatMessage[], waitingOn?: string) =>
    liveTurn(
      {
        isLoading: true,
        isInterrupting: false,
        messages,
        waitingOn: waitingOn === undefined ? null : { label: waitingOn },
      },
      listRows(buildChatTranscriptItems(messages, true)).at(-1),
    );
  // Thinking depends on a placeholder as the last row; after a text the word is Working.
  expect(turn(asked)).toMatchObject({ live: true, word: "Thinking", startMs: CREATED_MS });
  expect(turn([...asked, said("2", "assistant", [step])])).toMatchObject({ live: false, handedOff: true });
  expect(turn([...asked, said("2", "assistant", [text("Well")])])).toMatchObject({
    live: true,
    word: "Working",
  });
  // The first line of a label becomes the word. The whole label is given as detail only because it
  // has a line break.
  expect(turn(asked, "Two tasks\nTests\nBuild")).toMatchObject({
    word: "Two tasks",
    detail: "Two tasks\nTests\nBuild",
  });
});
