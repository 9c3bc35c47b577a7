import { useQueryClient } from "@tanstack/react-query";
import { sendFirstMessage } from "@/client/chat/composer/first-message";
import type { NewCanvasSubmission } from "@/client/chat/new-canvas/new-canvas-composer";
import type { ChatOfCanvas } from "@/client/chat/store/canvas-states";
import { apiClient } from "@/client/core/api/api-client";
import { recentCanvasesQueryOptions } from "@/client/core/queries/canvases";
import { useCreateCanvas } from "@/client/library/creation/use-create-canvas";
import { takeIn } from "./take-in-chat";

interface AskedQuestion {
  readonly place: ChatOfCanvas;
  /** Resolves to false when its writer has to decide something before the question can go out. */
  readonly isSent: Promise<boolean>;
}

/** Makes a canvas for a question. Once that is there, the question is asked whatever the window does. */
export function useAskInNewCanvas(): (submission: NewCanvasSubmission) => Promise<AskedQuestion> {
  const createCanvas = useCreateCanvas();
  const queryClient = useQueryClient();
  return async ({ messages, llmConfig }) => {
    const canvas = await createCanvas({ title: "", chatMode: "read_write", canvasType: "chat" });
    const chat = canvas.default_chat;
    if (!chat) throw new Error("Created canvas did not include a default chat.");
    void apiClient
      .POST("/canvas/{canvas_id}/view", { params: { path: { canvas_id: canvas.id } } })
      .then(() =>
        queryClient.invalidateQueries({ queryKey: recentCanvasesQueryOptions().queryKey.slice(0, 2) }),
      )
      .catch(() => {});
    takeIn(canvas, chat);
    const place = { canvasId: canvas.id, chatId: chat.id };
    return { place, isSent: sendFirstMessage(place, messages, llmConfig) };
  };
}
