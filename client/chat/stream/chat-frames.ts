import { openEventStream } from "@/client/core/api/event-stream";
import type { ChatStreamFrame } from "./chat-stream-event";

/** The kinds of events that a page of a chat's history consists of. */
export const HISTORY_EVENTS: ReadonlySet<string> = new Set([
  "history_message",
  "history_event",
  "history_end",
]);

const ENDS_OF_READING: ReadonlySet<string> = new Set(["error", "soft_reset", "chat_deleted"]);

const NO_OLDER = "Earlier activity could not be loaded.";
const OLDER_CLOSED = "The connection closed before earlier activity loaded.";

interface FrameEvents {
  readonly onFrame: (frame: ChatStreamFrame) => void;
  readonly onEnd: (error?: Error) => void;
}

/** Gives the function that closes the stream, after which nothing is heard of it. */
export function openChatFrames(
  chatId: string,
  queryParams: Record<string, string | number>,
  { onFrame, onEnd }: FrameEvents,
): () => void {
  let isClosed = false;
  const unlessClosed =
    <Values extends unknown[]>(action: (...values: Values) => void) =>
    (...values: Values) => {
      if (!isClosed) action(...values);
    };
  const stream = openEventStream({
    endpoint: "chatUnifiedStream",
    params: { pathParams: { chat_id: chatId }, queryParams },
    onMessage: unlessClosed(onFrame),
    onClose: unlessClosed(() => onEnd()),
    onError: unlessClosed(onEnd),
  });
  stream.catch(unlessClosed(onEnd));
  return () => {
    isClosed = true;
    stream.then(
      (controller) => controller.abort(),
      () => {
        // It never opened.
      },
    );
  };
}

interface OlderPage {
  readonly chatId: string;
  /** The place where the page ends and the next one begins. */
  readonly cursor: string;
  readonly size: number;
}

interface PageEvents {
  readonly onPage: (page: readonly ChatStreamFrame[]) => void;
  readonly onFail: (error: Error) => void;
}

/** Reads one older page. Gives the function that gives up on it. */
export function readOlderPage(
  { chatId, cursor, size }: OlderPage,
  { onPage, onFail }: PageEvents,
): () => void {
  const page: ChatStreamFrame[] = [];
  return openChatFrames(
    chatId,
    { limit: size, before_cursor: cursor },
    {
      onFrame(frame) {
        if (ENDS_OF_READING.has(frame.event)) onFail(new Error(NO_OLDER));
        if (!HISTORY_EVENTS.has(frame.event)) return;
        page.push(frame);
        if (frame.event === "history_end") onPage(page);
      },
      onEnd: (error) => onFail(error ?? new Error(OLDER_CLOSED)),
    },
  );
}
