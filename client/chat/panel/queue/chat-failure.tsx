import { useGoOnWriting } from "@/client/chat/composer/use-go-on-writing";
import { useModelChoice } from "@/client/chat/composer/use-model-choice";
import type { ChatOfCanvas } from "@/client/chat/store/canvas-states";
import type { FailedMessage } from "@/client/chat/store/chat-state";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { ChatFailureView } from "./chat-failure-view";

interface ChatFailureProps extends ChatOfCanvas {
  readonly failure: FailedMessage;
}

/** Why the assistant didn't answer in the chat in view. */
export function ChatFailure({ canvasId, chatId, failure }: ChatFailureProps) {
  const modelChoice = useModelChoice();
  const goOnWriting = useGoOnWriting();
  /** The service has the message: the assistant answers it anew. */
  const retry = goOnWriting(
    () => void canvasChatActions(canvasId).postCanvasMessage(chatId, undefined, modelChoice.llmConfig),
  );
  return (
    <div className="px-4 pt-3">
      <ChatFailureView {...modelChoice} failure={failure} onRetry={retry} />
    </div>
  );
}
