/*
 * Draws messages that failed to send, each as an ordinary message row with its failure and the
 * choice to retry or discard below. A discard by hand asks for confirmation first; messages
 * reported gone by the chat's storage are discarded without asking. The list keeps no copy of the
 * messages and draws what its props hold.
 */
import { useEffect } from "react";
import { useGoOnWriting } from "@/client/chat/composer/use-go-on-writing";
import { useModelChoice } from "@/client/chat/composer/use-model-choice";
import { ChatBusyContext } from "@/client/chat/panel/messages/list-context";
import { listRows } from "@/client/chat/panel/messages/list-rows";
import { MessageRows } from "@/client/chat/panel/messages/message-rows";
import { ChatFailureView } from "@/client/chat/panel/queue/chat-failure-view";
import type { ChatOfCanvas } from "@/client/chat/store/canvas-states";
import type { UnsentMessage } from "@/client/chat/store/chat-state";
import { onUnsentMessagesGone } from "@/client/chat/store/chat-storage";
import { discardUnsentMessage, retryUnsentMessage } from "@/client/chat/store/unsent-messages";
import { buildChatTranscriptItems } from "@/client/chat/transcript/build-transcript";
import { useAlert } from "@/client/kit/overlays/global-alert";

interface UnsentMessageListProps extends ChatOfCanvas {
  readonly unsentMessages: readonly UnsentMessage[];
}

/** Messages that the service didn't take, each with why and another try. */
export function UnsentMessageList({ canvasId, chatId, unsentMessages }: UnsentMessageListProps) {
  // The arrow hands React what onUnsentMessagesGone returns, as the effect's cleanup. Braces
  // around the body without a return would lose it.
  useEffect(
    () =>
      onUnsentMessagesGone(chatId, (messageIds) => {
        for (const id of messageIds) discardUnsentMessage({ canvasId, chatId }, id);
      }),
    [canvasId, chatId],
  );
  return unsentMessages.map((unsent) => (
    <Unsent key={unsent.message.id} canvasId={canvasId} chatId={chatId} unsent={unsent} />
  ));
}

/**
 * What remains of the props, canvasId and chatId, is gathered in chat, which discarding and
 * retrying both take to find the message's chat.
 */
function Unsent({ unsent, ...chat }: ChatOfCanvas & { readonly unsent: UnsentMessage }) {
  // The failure view and the retry share this choice, so a retry goes out with the llmConfig that
  // the view was given.
  const modelChoice = useModelChoice();
  const goOnWriting = useGoOnWriting();
  const { showDestructiveAlert } = useAlert();
  const discard = async () => {
    // Nothing is discarded until the question is answered, and a refusal leaves the message where
    // it is.
    const isConfirmed = await showDestructiveAlert("Discard this message?", {
      description: "This action cannot be undone.",
      confirmLabel: "Discard",
    });
    if (isConfirmed) discardUnsentMessage(chat, unsent.message.id);
  };
  // The transcript is built from this one message, so its rows can't run together with those of
  // other unsent messages.
  return (
    <div className="flex flex-col pt-2 pb-6 last:pb-0">
      {/* Whatever the assistant does, it isn't about this message. */}
      <ChatBusyContext value={false}>
        <MessageRows
          rows={listRows(buildChatTranscriptItems([unsent.message], false))}
          firstDrawn={0}
          editedMessageId={undefined}
          meetingInstructions={undefined}
        />
      </ChatBusyContext>
      <div className="px-4">
        <ChatFailureView
          {...modelChoice}
          failure={unsent}
          onRetry={goOnWriting(() => void retryUnsentMessage(chat, unsent, modelChoice.llmConfig))}
          onDiscard={() => void discard()}
        />
      </div>
    </div>
  );
}
