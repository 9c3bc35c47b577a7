import { isRecord } from "@/shared/plain-values";
import {
  FRAME_MESSAGE_SOURCE,
  type FrameRequests,
  type FrameRequestType,
} from "@/shared/previews/frame-messages";

/** A page that says nothing for so long won't answer any more. */
const ANSWER_TIMEOUT_MS = 5000;

export type FrameRequest<Type extends FrameRequestType> = {
  readonly type: Type;
} & FrameRequests[Type]["payload"];

/** Asks the page in a frame. Anybody may have written that page: its answer is still to be checked. */
export function sendPreviewRequest<Type extends FrameRequestType>(
  frame: HTMLIFrameElement,
  request: FrameRequest<Type>,
  signal: AbortSignal,
): Promise<unknown> {
  const { contentWindow } = frame;
  if (!contentWindow) return Promise.reject(new Error("HTML preview is not ready"));
  if (signal.aborted) return Promise.reject(abortError());

  const requestId = `${Date.now()}-${Math.random().toString(36).slice(2)}`;
  const listening = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const answer = new Promise<unknown>((resolve, reject) => {
    timer = setTimeout(
      () => reject(new Error("HTML preview annotation request timed out")),
      ANSWER_TIMEOUT_MS,
    );
    signal.addEventListener("abort", () => reject(abortError()), { signal: listening.signal });
    const receive = (event: MessageEvent) => {
      const message = readFrameMessage(event, contentWindow);
      if (message?.requestId !== requestId) return;
      if (message.type === "result") resolve(message.result);
      if (message.type === "error") reject(new Error(String(message.message)));
    };
    window.addEventListener("message", receive, { signal: listening.signal });
  });
  // The page has no origin of its own that could be named.
  contentWindow.postMessage({ source: FRAME_MESSAGE_SOURCE, requestId, ...request }, "*");
  return answer.finally(() => {
    clearTimeout(timer);
    listening.abort();
  });
}

/** What the page in the frame says, or nothing if the message isn't its own. */
export function readFrameMessage(
  { source, data }: MessageEvent,
  frameWindow: Window,
): Record<string, unknown> | undefined {
  const isFromFrame = source === frameWindow && isRecord(data) && data.source === FRAME_MESSAGE_SOURCE;
  return isFromFrame ? data : undefined;
}

function abortError(): Error {
  return new DOMException("HTML preview annotation request aborted", "AbortError");
}
