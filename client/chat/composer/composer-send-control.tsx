import { hasSendableContent } from "@/client/chat/composer/field/sendable-content";
import { useChatState } from "@/client/chat/store/canvas-states";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { useSession } from "@/client/core/session/session";
import { useChatComposer } from "./chat-composer-context";
import { useDraft } from "./chat-draft";
import { isUploading } from "./composer-attachment";
import { useOptionalComposerAttachments } from "./composer-attachments-context";
import { useComposerParts } from "./composer-parts";
import { SendButton, SendInterruptControl } from "./send-interrupt-control";

/** The send button, while the assistant works together with the one that stops it. */
export function ComposerSendControl({ onSend }: { readonly onSend: () => void }) {
  const { draft } = useComposerParts();
  const { canvasId, chatId } = useChatComposer();
  const canChat = useSession().user != null;
  const isBusy = useChatState(canvasId, chatId, (chat) => chat.isLoading) ?? false;
  const isInterrupting = useChatState(canvasId, chatId, (chat) => chat.isInterrupting) ?? false;
  const edited = useDraft(draft, (state) => state.edited?.kind);
  const attachmentCount =
    useOptionalComposerAttachments(
      ({ attachments }) => attachments.filter((attachment) => !isUploading(attachment)).length,
    ) ?? 0;
  const hasContent = useDraft(draft, ({ text, selectedActions }) =>
    hasSendableContent({ text, attachmentCount, selectedActions, trimText: true }),
  );

  const send = {
    canChat,
    sendButtonTooltip: edited === "queued" ? "Save" : isBusy ? "Queue message" : "Send",
    // It stays within reach of the keyboard, but says that there is nothing to send.
    sendButtonClasses: hasContent
      ? undefined
      : "bg-border text-icon-stroke shadow-none hover:bg-border-strong",
    onSend,
  };
  if (!isBusy) return <SendButton {...send} />;
  return (
    <SendInterruptControl
      {...send}
      isInterrupting={isInterrupting}
      onInterrupt={() => void canvasChatActions(canvasId).interruptChat(chatId)}
    />
  );
}
