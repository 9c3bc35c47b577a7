import { useChatComposer } from "@/client/chat/panel/composer/chat-composer-context";
import { useDraft } from "@/client/chat/panel/composer/chat-draft";
import { useComposerParts } from "@/client/chat/panel/composer/composer-parts";
import { type ChatOfCanvas, useChatState } from "@/client/chat/store/canvas-states";
import type { FailedMessage, LlmConfig } from "@/client/chat/store/chat-state";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { ChatFailureView } from "./chat-failure-view";

interface ChatFailureProps extends ChatOfCanvas {
  readonly failure: FailedMessage;
}

/** The last failure of the chat in view. */
export function ChatFailure({ canvasId, chatId, failure }: ChatFailureProps) {
  const { draft } = useComposerParts();
  const { changeChatModel } = useChatComposer();
  const mode = useDraft(draft, ({ responseMode }) => responseMode);
  const model = useChatState(canvasId, chatId, (chat) => chat.model);
  const llmConfig: LlmConfig = { mode };
  return (
    <div className="px-4 pt-3">
      <ChatFailureView
        failure={failure}
        onRetry={() => {
          // What the service has needn't be sent again: the assistant answers it anew.
          const message = failure.wasPersisted ? undefined : failure.message;
          void canvasChatActions(canvasId).postCanvasMessage(chatId, message, llmConfig);
        }}
        llmConfig={llmConfig}
        onLLMConfigChange={(change) => {
          const next = typeof change === "function" ? change(llmConfig) : change;
          draft.update({ responseMode: next.mode ?? null });
        }}
        selectedModelAlias={model}
        onModelChange={(option) => void changeChatModel(option)}
      />
    </div>
  );
}
