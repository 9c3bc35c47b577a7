import { useQuery } from "@tanstack/react-query";
import type { SetStateAction } from "react";
import type { LlmModelOption } from "@/api/types";
import { useChatState } from "@/client/chat/store/canvas-states";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { canvasQueryOptions, JUST_LOADED_MS } from "@/client/core/queries/canvases";
import { useChatComposer } from "./chat-composer-context";
import { useDraft } from "./chat-draft";
import { useComposerParts } from "./composer-parts";

/** What a model picker needs to choose the chat's model and how the assistant answers. */
export function useModelChoice() {
  const { draft } = useComposerParts();
  const { canvasId, chatId, changeChatModel } = useChatComposer();
  const mode = useDraft(draft, ({ responseMode }) => responseMode);
  const model = useChatState(canvasId, chatId, (chat) => chat.model);
  const { data: canvas } = useQuery({
    ...canvasQueryOptions(canvasId),
    staleTime: JUST_LOADED_MS,
    select: ({ data }) => ({ isAutomation: isAutomationCanvasType(data), ...data.prompt_blueprint }),
  });

  // The model is the chat's own and lives with it; only the way of answering belongs to the message.
  const llmConfig: LlmConfig = { mode };
  return {
    llmConfig,
    onLLMConfigChange: (change: SetStateAction<LlmConfig>) => {
      const next = typeof change === "function" ? change(llmConfig) : change;
      draft.update({ responseMode: next.mode ?? null });
    },
    selectedModelAlias: model,
    onModelChange: (option: LlmModelOption | null) => void changeChatModel(option),
    canvasDefaultModel: canvas?.default_model,
    ignoreUserDefaultModel: canvas?.isAutomation ?? false,
  };
}
