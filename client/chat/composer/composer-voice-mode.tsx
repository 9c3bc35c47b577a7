/*
 * Wraps the composer in voice mode and connects that to the chat of the draft. Spoken text becomes
 * a new user message that is posted directly, so the text in the field is neither read nor
 * cleared. The draft only supplies the response mode, read at the moment of sending, and has its
 * usage view closed beforehand.
 */
import type { ReactNode } from "react";
import { getChatState, useChatState } from "@/client/chat/store/canvas-states";
import { newMessageId } from "@/client/chat/store/chat-message";
import { buildUserChatMessage } from "@/client/chat/store/message-parts";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { RealtimeVoiceTranscript } from "@/client/chat/voice/realtime-voice-transcript";
import { useVoiceMode } from "@/client/chat/voice/voice-mode-context";
import { VoiceModeProvider } from "@/client/chat/voice/voice-mode-provider";
import { useSession } from "@/client/core/session/session";
import { useDraft } from "./chat-draft";
import { useComposerParts } from "./composer-parts";
import { useHasContent } from "./use-has-content";

/** Lets people talk about the chat in view. What they say goes out beside what stands in the composer. */
export function ComposerVoiceMode({ children }: { readonly children: ReactNode }) {
  const { draft } = useComposerParts();
  const { canvasId, chatId } = draft;
  const isSignedIn = useSession().user != null;
  // Stays undefined while the chat has no state yet. Voice mode is enabled only once this is a
  // boolean, so defaulting it to false here would enable it too early.
  const isLoading = useChatState(canvasId, chatId, (chat) => chat.isLoading);
  const isEditing = useDraft(draft, (state) => state.edited !== null);
  const hasContent = useHasContent();
  return (
    <VoiceModeProvider
      enabled={isSignedIn && isLoading !== undefined}
      chatId={chatId}
      readChat={() => getChatState(canvasId, chatId)}
      canvasId={canvasId}
      isLoading={isLoading ?? false}
      showSendButton={hasContent || isEditing}
      onBeforeSendChatMessage={() => draft.update({ isUsageOpen: false })}
      onSendChatMessage={(text) =>
        canvasChatActions(canvasId).postCanvasMessage(
          chatId,
          buildUserChatMessage(newMessageId(), [{ type: "text", text }]),
          { mode: draft.get().responseMode },
        )
      }
    >
      <Transcript />
      {children}
    </VoiceModeProvider>
  );
}

/**
 * A component of its own because useVoiceMode has to run below the provider, which
 * ComposerVoiceMode itself renders.
 */
function Transcript() {
  const { shouldShowRealtimeTranscript, transcriptEntries } = useVoiceMode();
  return shouldShowRealtimeTranscript && <RealtimeVoiceTranscript entries={transcriptEntries} />;
}
