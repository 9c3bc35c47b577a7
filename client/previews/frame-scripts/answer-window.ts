import {
  FRAME_MESSAGE_SOURCE,
  type FrameMessage,
  type FrameRequests,
  type FrameRequestType,
} from "@/shared/previews/frame-messages";

/** What a page can tell about itself. */
export type FrameAnswers = {
  readonly [Type in FrameRequestType]?: (
    payload: FrameRequests[Type]["payload"],
  ) => FrameRequests[Type]["result"] | Promise<FrameRequests[Type]["result"]>;
};

/** Answers the questions of the window that shows this page. Nobody else's are heard. */
export function answerWindow(answers: FrameAnswers): void {
  addEventListener("message", async ({ source, data }: MessageEvent) => {
    if (source !== parent || data?.source !== FRAME_MESSAGE_SOURCE || !data.requestId) return;
    const { requestId, type, ...payload } = data;
    const answer = answers[type as FrameRequestType] as ((asked: object) => unknown) | undefined;
    try {
      if (!answer) throw new Error("This page can't tell that");
      tell({ requestId, type: "result", result: await answer(payload) });
    } catch (error) {
      tell({ requestId, type: "error", message: error instanceof Error ? error.message : String(error) });
    }
  });
}

type Told<Message> = Message extends unknown ? Omit<Message, "source"> : never;

/** Says something to the window that shows this page, whose address nobody here knows. */
export function tell(message: Told<FrameMessage>): void {
  parent.postMessage({ source: FRAME_MESSAGE_SOURCE, ...message }, "*");
}
