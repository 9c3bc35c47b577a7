/*
 * Checks the path of a message through the store's helpers: merging a newer form into the
 * transcript, building one from parts, reducing it to a request, and making one from an event. The
 * cases use fixed times and ids, so each expected value can be worked out by hand. The last table
 * covers the label that ends a recording.
 */
import { DateTime } from "luxon";
import { expect, test } from "vitest";
import type { ChatEvent, ChatEventData } from "@/api/types";
import { type ChatMessage, upsertChatMessage } from "./chat-message";
import { chatEventToSyntheticMessage } from "./event-messages";
import { buildUserChatMessage, normalizeMessageParts } from "./message-parts";
import { toChatMessageRequest } from "./message-request";
import { formatRecordingStoppedLabel } from "./recording-messages";

const MORNING = "2025-03-20T08:00:00.000Z";
const NOON = "2025-03-20T12:00:00.000Z";

/**
 * The defaults give each message the same id, role and time, so a case names just what it is
 * about.
 */
const message = (changes: Partial<ChatMessage>): ChatMessage => ({
  id: "1",
  role: "assistant",
  created_at: MORNING,
  content: [],
  ...changes,
});

test("an older form of a message never replaces a newer one, nor do older reactions", () => {
  const stored = message({ created_at: NOON, reactions: { "👍": ["ana"] }, reactions_version: 5 });
  // Morning is before noon, so the incoming form is older and the list keeps its contents.
  expect(upsertChatMessage([stored], message({}))).toEqual([stored]);

  const content = [{ type: "text", text: "New" } as const];
  // Equal times let the new content in, but reactions version 5 beats 2, so the stored reactions
  // and their version are carried over.
  const update = message({ created_at: NOON, content, reactions: {}, reactions_version: 2 });
  expect(upsertChatMessage([stored], update)).toEqual([{ ...stored, content }]);

  // The same id under another role counts as a different message. It is inserted, and its morning
  // time puts it in front.
  const question = message({ role: "user" });
  expect(upsertChatMessage([stored], question)).toEqual([question, stored]);
});

test("what was picked is seen by its writer and sent by reference", () => {
  // The text "bytes" is five bytes long, which is where the expected size of 5 comes from.
  const picture = new File(["bytes"], "plan.png", { type: "image/png" });
  const target = { type: "pdf_point" };
  const built = buildUserChatMessage("1", [
    { type: "text", text: "Look" },
    { type: "file", fileId: "file_1", file: picture },
    {
      type: "file_annotation",
      fileId: "file_2",
      fileName: "plan.pdf",
      fileContentType: "application/pdf",
      body: "Here",
      target,
      screenshotFileId: "file_3",
    },
  ]);
  const [, file, annotation] = built.content;
  expect(file).toMatchObject({
    attachment: { file: { filename: "plan.png", size: 5, image_sizes: { large: expect.any(String) } } },
  });
  expect(annotation).toMatchObject({
    attachment: { screenshot_file: { filename: "plan.pdf-annotation.png" } },
  });
  // The "thinking" block has no request form and must be gone from the result, while the other
  // three keep their order.
  const content = [...built.content, { type: "thinking", thinking: "Hm" } as const];
  expect(toChatMessageRequest({ content }).content).toEqual([
    { type: "text", text: "Look" },
    { type: "file", file_id: "file_1" },
    { type: "file_annotation", body: "Here", file_id: "file_2", target, screenshot_file_id: "file_3" },
  ]);
});

test("a message that waits for a recording keeps its files over a restart", () => {
  const file = new File(["bytes"], "notes.txt", { type: "text/plain" });
  // The JSON round trip plays the part of storage and a restart. A raw File would come out of it
  // as an empty object, so normalizing has to happen first.
  const stored = JSON.parse(
    JSON.stringify(normalizeMessageParts([{ type: "file", fileId: "file_1", file }])),
  );
  // The stored part holds a record instead of a File by now, so building takes it over unchanged,
  // including its size.
  expect(buildUserChatMessage("1", stored).content).toMatchObject([
    { attachment: { type: "file", file: { id: "file_1", filename: "notes.txt", size: 5 } } },
  ]);
});

// Each row gives a label, the event's data and the expected message id, where null means that the
// event gets no message.
test.each<[string, ChatEventData, string | null]>([
  ["an interrupt", { type: "interrupt" }, "synthetic_1"],
  [
    "a version of the canvas",
    { type: "attachment", attachment: { type: "canvas_history", history_id: "7" } },
    "synthetic_canvas_history_7",
  ],
  ["a deleted proposal of the chat", proposal(null, "chat"), null],
  ["a proposal of the document", proposal("{}", "canvas"), "synthetic_1"],
  ["what became of a proposal", { ...proposal("{}", "canvas"), shown_before: true } as ChatEventData, null],
  ["a proposal that the chat shows already", proposal("{}", "chat"), null],
  ["progress", { type: "progress", text: "Reading" }, null],
])("%s has its place in the transcript", (_, data, id) => {
  const event: ChatEvent = { id: "1", created_at: NOON, data };
  // The callback claims that each action item is shown already. It is asked for placement "chat"
  // only, so the document's proposal still gets its message.
  const options = { inlineChatChangeProposalsEnabled: true, hasExistingActionItemMessage: () => true };
  expect(chatEventToSyntheticMessage(event, options)?.id ?? null).toBe(id);
});

/**
 * Null data stands for a deleted item in these rows, "{}" for one that exists.
 */
function proposal(data: string | null, location: "chat" | "canvas"): ChatEventData {
  return { type: "action_item_upsert", action_item_id: "item_1", data, display_location: location };
}

// The rows cover the same day, an earlier day of the same year, another year, and a time that
// can't be read, with and without a name.
test.each([
  ["2025-03-20T14:05:00", "Ana", "Recording stopped today at 14:05 by Ana"],
  ["2025-03-05T09:00:00", null, "Recording stopped on Mar 5 at 09:00"],
  ["2024-12-31T09:00:00", null, "Recording stopped on Dec 31, 2024 at 09:00"],
  ["?", "Ana", "Recording stopped by Ana"],
  ["?", null, "Recording stopped"],
])("the end of a recording at %s reads well", (time, name, label) => {
  // The fixed "now" keeps "today" and the left-out year from depending on when the test runs.
  expect(formatRecordingStoppedLabel(time, true, name, DateTime.fromISO("2025-03-20T18:00:00"))).toBe(label);
});
