/*
 * Checks the chat's small pure helpers: message order, marker blocks, the place of proposed
 * changes, file times and text prefixes. They are called directly with literal data, so no page or
 * server is needed. Where a rule has a fallback, the cases include input that is missing or can't
 * be read.
 */
import { expect, test } from "vitest";
import type { ChatContentBlock, ChatFileEvent } from "@/api/types";
import { actionItemDisplayPlacement, isActionItemShownInCanvas } from "./action-item-placement";
import { attachmentActivityInfo } from "./attachments";
import {
  dismissedPromptsText,
  isCompactionBlock,
  isDismissedPromptsBlock,
  isInterruptBlock,
  isModelFallbackBlock,
  isReservedMessageBlock,
  makeCompactionMessage,
  makeInterruptMessage,
  makeModelFallbackMessage,
} from "./message-markers";
import { mergeByCreatedAt } from "./message-order";
import { prependToTextBlocks } from "./text-blocks";

const MORNING = "2025-03-20T08:00:00Z";
const NOON = "2025-03-20T12:00:00Z";

test("messages of the same or an unreadable time are ordered by id", () => {
  const first = [
    { id: "c", created_at: NOON },
    { id: "b", created_at: MORNING },
  ];
  // The two noon messages differ by 0, which is falsy, so their ids decide and "a" precedes "c".
  // The morning message comes first whatever its id.
  expect(mergeByCreatedAt(first, [{ id: "a", created_at: NOON }]).map(({ id }) => id)).toEqual([
    "b",
    "a",
    "c",
  ]);
  // Parsing "?" gives NaN, and so does the difference. NaN is falsy too, so the ids decide again.
  expect(mergeByCreatedAt(first.slice(0, 1), [{ id: "a", created_at: "?" }]).map(({ id }) => id)).toEqual([
    "a",
    "c",
  ]);
});

test("each marker is told apart, and none passes for words", () => {
  // The last message has the compaction text but no summary. It counts as reserved, so it isn't
  // shown as words, yet the compaction guard must refuse it because there is no summary to read.
  const messages = [
    makeInterruptMessage(),
    makeCompactionMessage(NOON, undefined, "So far"),
    makeModelFallbackMessage(NOON, "1", "big", "small"),
    { content: [{ type: "text", text: "__reserved_message_context_compaction_complete__" } as const] },
  ];
  const blocks = messages.map((message) => message.content[0] as ChatContentBlock);
  expect(blocks.map(isReservedMessageBlock)).toEqual([true, true, true, true]);
  expect(blocks.map(isInterruptBlock)).toEqual([true, false, false, false]);
  expect(blocks.map(isCompactionBlock)).toEqual([false, true, false, false]);
  expect(blocks.map(isModelFallbackBlock)).toEqual([false, false, true, false]);
});

test("the assistant reads which questions were closed", () => {
  const block = dismissedPromptsText(["A", "B"]);
  expect(block.text).toBe('[The user dismissed the following prompts without answering: "A", "B"]');
  expect(isDismissedPromptsBlock(block)).toBe(true);
});

// Each row gives the item's JSON, the location told beside it, and the expected place. The item's
// own location wins: "canvas" inside beats "chat" outside. The outer one counts only when the item
// names none or was deleted.
test.each([
  ["an open item of the chat", '{"display_location":"chat"}', null, "chat"],
  ["a decided item of the chat", '{"display_location":"chat","result":{}}', null, "none"],
  ["an item that doesn't say", "{}", "chat", "chat"],
  ["an item of the document", '{"display_location":"canvas"}', "chat", "canvas"],
  ["a deleted item of the chat", null, "chat", "none"],
  ["a deleted item of the document", null, null, "canvas"],
  ["an unreadable item", "{", "chat", "canvas"],
])("%s has its place", (_, data, location, placement) => {
  expect(actionItemDisplayPlacement(data, location, true)).toBe(placement);
  // With inline display off, every row lands in the canvas, even deleted and decided items.
  expect(actionItemDisplayPlacement(data, location, false)).toBe("canvas");
});

test("a deleted item is never shown in the document", () => {
  // With inline display off the placement alone would be "canvas", so it is the check for missing
  // data that keeps the deleted item out.
  const event = { type: "action_item_upsert", action_item_id: "1", data: null } as const;
  expect([
    isActionItemShownInCanvas(event, false),
    isActionItemShownInCanvas({ ...event, data: "{}" }, true),
  ]).toEqual([false, true]);
});

test("only a file that is new outside the library shows when it was made itself", () => {
  const event: ChatFileEvent = {
    type: "file_display",
    file_id: "1",
    filename: "plan.pdf",
    action: "created",
    file_created_at: MORNING,
  };
  // Only the first event meets both conditions, no canvas attachment and a known creation time.
  // The next two each break one and fall back to the event's time.
  expect(attachmentActivityInfo(event, NOON).modifiedAt).toBe(MORNING);
  expect(attachmentActivityInfo({ ...event, canvas_attachment_id: "1" }, NOON).modifiedAt).toBe(NOON);
  expect(attachmentActivityInfo({ ...event, file_created_at: null }, NOON).modifiedAt).toBe(NOON);
});

test("a text comes before the message's words, or stands for them", () => {
  const file = { type: "file", id: "1" } as const;
  // With words present the file keeps its place and the text gains the prefix and a space. Without
  // any, the prefix is added after the file, as a block of its own.
  expect(prependToTextBlocks([{ type: "text", text: "Go" }, file], "[Plan]")).toEqual([
    { type: "text", text: "[Plan] Go" },
    file,
  ]);
  expect(prependToTextBlocks([file], "[Plan]")).toEqual([file, { type: "text", text: "[Plan]" }]);
});
