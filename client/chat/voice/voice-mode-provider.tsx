/*
 * Keeps one realtime voice session for a chat and gives its state to everything rendered inside
 * through a context. The session gets three callbacks: one passes a spoken message to the chat,
 * one reports how the chat stands and one gathers the canvas. What the session returns is narrowed
 * to flags and non-blank entries, so the components inside needn't know its statuses.
 */
import type { ReactNode } from "react";
import { getCanvasState } from "@/client/chat/store/canvas-states";
import type { ChatState } from "@/client/chat/store/chat-state";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasTextQueryOptions } from "@/client/core/queries/canvases";
import { useRealtimeVoiceSession } from "./use-realtime-voice-session";
import { readVoiceChatStatus } from "./voice-chat-status";
import { VoiceModeContext } from "./voice-mode-context";

interface VoiceModeProviderProps {
  readonly enabled: boolean;
  readonly chatId: string;
  /** The chat as it stands when the voice model asks. */
  readonly readChat: () => ChatState | undefined;
  readonly canvasId: string;
  /** Whether the assistant works on the chat. */
  readonly isLoading: boolean;
  /** Whether the composer holds something to send. */
  readonly showSendButton: boolean;
  readonly onBeforeSendChatMessage?: () => void;
  /** Says whether the chat took the message. */
  readonly onSendChatMessage: (message: string) => Promise<boolean>;
  readonly children: ReactNode;
}

/** Lets people talk about one chat, whose composer stands within. */
export function VoiceModeProvider({
  enabled,
  chatId,
  readChat,
  canvasId,
  isLoading,
  showSendButton,
  onBeforeSendChatMessage,
  onSendChatMessage,
  children,
}: VoiceModeProviderProps) {
  const { status, transcriptEntries, errorMessage, toggle } = useRealtimeVoiceSession({
    enabled,
    chatId,
    // The promise is handed back so that the session learns whether the chat took the message.
    onSendChatMessage: ({ message }) => {
      onBeforeSendChatMessage?.();
      return onSendChatMessage(message);
    },
    // The loading flag comes from the chat just read, not from the `isLoading` prop, which is only
    // as fresh as the last render.
    readChatStatus: () => {
      const chat = readChat();
      if (!chat) throw new Error("The chat isn't open");
      return readVoiceChatStatus(chat, chat.isLoading);
    },
    readCanvasContext: async () => {
      // Awaited first, so the title and action items are read after the text has arrived, not
      // before a possibly slow request.
      const { data } = await appQueryClient.fetchQuery(canvasTextQueryOptions(canvasId));
      const canvas = getCanvasState(canvasId);
      return {
        title: canvas?.title ?? "",
        content: data.content ?? "",
        action_items: canvas?.actionItemsContent ?? "",
      };
    },
  });
  // Connecting counts as active too, so the button stays in place to end a session even when the
  // composer has text or the assistant is working.
  const isActive = status !== "idle";
  // A turn of the user gets an entry with empty text before its words are known; such entries
  // would show as blank lines.
  const said = transcriptEntries.filter(({ text }) => text.trim() !== "");
  return (
    <VoiceModeContext
      value={{
        showVoiceModeButton: enabled && (isActive || !(showSendButton || isLoading)),
        shouldShowRealtimeTranscript: enabled && status === "connected" && said.length > 0,
        realtimeVoiceIsConnecting: status === "connecting",
        realtimeVoiceIsConnected: status === "connected",
        transcriptEntries: said,
        errorMessage,
        toggle,
      }}
    >
      {children}
    </VoiceModeContext>
  );
}
