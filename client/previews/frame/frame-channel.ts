import type { FrameRequests, FrameRequestType } from "@/shared/previews/frame-messages";
import { type FrameRequest, readFrameMessage, sendPreviewRequest } from "./send-preview-request";

/** The way to the page in a frame, for as long as it is shown. */
export interface FrameChannel {
  /** For the frame's `ref`. */
  readonly setFrame: (frame: HTMLIFrameElement | null) => void;
  readonly isReady: () => boolean;
  readonly ask: <Type extends FrameRequestType>(
    type: Type,
    payload: FrameRequests[Type]["payload"],
  ) => Promise<unknown>;
  /** Hears what the page says by itself. Gives the function that ends that. */
  readonly listen: (hear: (type: unknown, result: unknown) => void) => () => void;
  /** Ends every question that is open. */
  readonly abort: () => void;
}

export function createFrameChannel(): FrameChannel {
  const open = new Set<AbortController>();
  let frame: HTMLIFrameElement | null = null;
  return {
    setFrame(element) {
      frame = element;
    },
    isReady: () => Boolean(frame?.contentWindow),
    async ask(type, payload) {
      if (!frame) throw new Error("HTML preview is not ready");
      const controller = new AbortController();
      open.add(controller);
      try {
        const request = { type, ...payload } as FrameRequest<typeof type>;
        return await sendPreviewRequest(frame, request, controller.signal);
      } finally {
        open.delete(controller);
      }
    },
    listen(hear) {
      const receive = (event: MessageEvent) => {
        const message = frame?.contentWindow && readFrameMessage(event, frame.contentWindow);
        if (message) hear(message.type, message.result);
      };
      window.addEventListener("message", receive);
      return () => window.removeEventListener("message", receive);
    },
    abort() {
      for (const controller of open) controller.abort();
    },
  };
}
