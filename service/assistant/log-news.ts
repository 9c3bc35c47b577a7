import type { ChatStreamEvent } from "@/api/types";
import type { ServiceContext } from "../context";
import { type ChatEntry, eventAnswer, messageAnswer } from "../records/chat-log";

/** The event that tells windows of an entry of a chat's log, when it has just been made or was missed. */
export function liveNews(service: ServiceContext, entry: ChatEntry): ChatStreamEvent {
  switch (entry.kind) {
    case "message":
      return { event: "message_commit", data: messageAnswer(service, entry) };
    case "event":
      return { event: "event_appended", data: eventAnswer(service, entry) };
    case "removal":
      return entry.removed === "queued_message"
        ? { event: "queued_message_deleted", data: { id: entry.removed_id } }
        : { event: "message_aborted", data: { message_id: entry.removed_id } };
  }
}

export function historyNews(
  service: ServiceContext,
  entry: Exclude<ChatEntry, { kind: "removal" }>,
): ChatStreamEvent {
  return entry.kind === "message"
    ? { event: "history_message", data: messageAnswer(service, entry) }
    : { event: "history_event", data: eventAnswer(service, entry) };
}
