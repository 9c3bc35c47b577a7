import type { ChatStreamEvent } from "@/api/types";
import type { StreamMessage } from "@/client/core/api/event-stream";

/** One message of a chat's stream as it arrives: the data is JSON text. */
export type ChatStreamFrame = Pick<StreamMessage, "event" | "data">;

/** Nothing for data that can't be read: the rest of the stream still counts. */
export function readChatStreamEvent({ event, data }: ChatStreamFrame): ChatStreamEvent | null {
  try {
    const value: unknown = JSON.parse(data || "{}");
    return typeof value === "object" && value !== null ? ({ event, data: value } as ChatStreamEvent) : null;
  } catch {
    return null;
  }
}
