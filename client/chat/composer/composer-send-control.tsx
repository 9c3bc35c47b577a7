/*
 * Chooses the control at the end of the composer from the state of the chat, the draft and the
 * field. One set of props feeds either the plain send button or the pair that can also interrupt,
 * so both send in the same way. The result is handed to the voice button as its fallback.
 */
import { useChatState } from "@/client/chat/store/canvas-states";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { VoiceModeButton } from "@/client/chat/voice/voice-mode-button";
import { useSession } from "@/client/core/session/session";
import { useChatComposer } from "./chat-composer-context";
import { useDraft } from "./chat-draft";
import { useComposerParts } from "./composer-parts";
import { SendButton, SendInterruptControl } from "./send-interrupt-control";
import { useGoOnWriting } from "./use-go-on-writing";
import { useHasContent } from "./use-has-content";

/** The send button, while the assistant works together with the one that stops it, or the one to talk instead. */
export function ComposerSendControl({ onSend }: { readonly onSend: () => void }) {
  const { draft } = useComposerParts();
  const { canvasId, chatId } = useChatComposer();
  const canChat = useSession().user != null;
  // The selector gives undefined while the chat has no such state, which counts as not busy.
  const isBusy = useChatState(canvasId, chatId, (chat) => chat.isLoading) ?? false;
  const isInterrupting = useChatState(canvasId, chatId, (chat) => chat.isInterrupting) ?? false;
  const edited = useDraft(draft, (state) => state.edited?.kind);
  const hasContent = useHasContent();
  const goOnWriting = useGoOnWriting();

  // Editing a queued message goes before being busy: the tooltip then says "Save" even while the
  // assistant works. With any other edit, or none, a busy chat says "Queue message".
  const send = {
    canChat,
    sendButtonTooltip: edited === "queued" ? "Save" : isBusy ? "Queue message" : "Send",
    // It stays within reach of the keyboard, but says that there is nothing to send.
    sendButtonClasses: hasContent
      ? undefined
      : "bg-border text-icon-stroke shadow-none hover:bg-border-strong",
    onSend: goOnWriting(onSend),
  };
  const control = isBusy ? (
    <SendInterruptControl
      {...send}
      isInterrupting={isInterrupting}
      onInterrupt={goOnWriting(() => void canvasChatActions(canvasId).interruptChat(chatId))}
    />
  ) : (
    <SendButton {...send} />
  );
  return <VoiceModeButton canChat={canChat} fallback={control} />;
}
