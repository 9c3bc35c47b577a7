/*
 * Plays one fixed reply as a series of chat events: the queue and history markers first, then a
 * message with a single text block that grows word by word, its commit with the whole text, the
 * end of the turn and the end marker. Each chat event gets a fresh id, while the message keeps one
 * id and one creation time throughout.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { ChatStreamEvent } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { type EventStream, STREAM_END } from "./event-stream";

const REPLY =
  "Two questions are still open: who answers support mail on the weekend, and how long the old importer stays.";

/** Time between two pieces of the reply, about as fast as somebody reads. */
const PIECE_MS = 40;

/** Plays one short reply of the assistant and ends the stream. */
export async function playSampleReply(stream: EventStream, now: number, signal: AbortSignal): Promise<void> {
  const messageId = createId("message");
  const createdAt = new Date(now).toISOString();
  const send = (event: ChatStreamEvent) => stream.send({ ...event, id: createId("event") });

  send({ event: "queued_messages_end", data: {} });
  send({ event: "history_end", data: { cursor: null } });
  send({ event: "message_start", data: { message_id: messageId, created_at: createdAt } });
  send({ event: "block_open", data: { message_id: messageId, index: 0, block: { type: "text", text: "" } } });
  // Each piece keeps the whitespace behind its word, as in "Two " and "questions ", so the pieces
  // joined give exactly the text that is committed.
  for (const text of REPLY.match(/\S+\s*/g) ?? []) {
    // An abort rejects this wait: nothing further is sent, and the stream is left for the caller
    // to close.
    await wait(PIECE_MS, undefined, { signal });
    send({
      event: "block_patch",
      data: { message_id: messageId, index: 0, patch: { type: "text_append", text } },
    });
  }
  send({ event: "block_close", data: { message_id: messageId, index: 0 } });
  send({
    event: "message_commit",
    data: {
      id: messageId,
      role: "assistant",
      created_at: createdAt,
      content: [{ type: "text", text: REPLY }],
    },
  });
  send({ event: "turn_end", data: {} });
  // Goes past the local `send`, because the end marker travels as bare text without event name or
  // id.
  stream.send({ data: STREAM_END });
  stream.close();
}
