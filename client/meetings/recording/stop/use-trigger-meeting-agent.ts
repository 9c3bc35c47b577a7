import type { ChatMessage } from "@/client/chat/store/chat-message";
import { takeInitialMessage } from "@/client/chat/store/chat-storage";
import { buildUserChatMessage } from "@/client/chat/store/message-parts";
import { buildProcessRecordingMessage } from "@/client/chat/store/recording-messages";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import type { LlmOption } from "@/client/core/chat/llm-config";
import { getStorageItem } from "@/client/core/storage/page-storage";

/** Gives the operation that has the assistant write the notes of a recording. True once the service was asked. */
export function useTriggerMeetingAgent(canvasId: string) {
  const { postCanvasMessage } = canvasChatActions(canvasId);
  return (chatId: string, modeOverride?: string, recordingId?: string): Promise<boolean> => {
    const mode = modeOverride
      ? { value: modeOverride, label: modeOverride }
      : getStorageItem<LlmOption>({ key: "most-recently-used-llm-mode" });
    return postCanvasMessage(chatId, notesRequest(chatId, recordingId), { model: null, mode });
  };
}

/** What the user wrote when the meeting began goes first. */
function notesRequest(chatId: string, recordingId: string | undefined): ChatMessage {
  const request = buildProcessRecordingMessage(recordingId);
  const written = takeInitialMessage(chatId);
  if (!written) return request;
  return { ...request, content: [...buildUserChatMessage(request.id, written).content, ...request.content] };
}
