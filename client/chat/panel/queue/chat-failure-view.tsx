import { type ComponentProps, type ReactNode, useState } from "react";
import type { FailedMessage } from "@/client/chat/store/chat-state";
import { MODEL_DISABLED_ERROR_CODE } from "@/client/chat/store/post-message";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Alert } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { LlmModelSelect } from "@/client/things/model/picker/llm-model-select";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";

type ModelChoice = Pick<
  ComponentProps<typeof LlmModelSelect>,
  | "llmConfig"
  | "onLLMConfigChange"
  | "selectedModelAlias"
  | "onModelChange"
  | "canvasDefaultModel"
  | "ignoreUserDefaultModel"
>;

export interface ChatFailureViewProps extends ModelChoice {
  readonly onRetry: () => void;
  /** Given for a message that its writer can drop instead. */
  readonly onDiscard?: () => void;
  readonly failure: Pick<FailedMessage, "errorCode" | "errorMessage">;
}

/** Says why the last message wasn't answered, and lets the user try again. */
export function ChatFailureView({ onRetry, onDiscard, failure, ...modelChoice }: ChatFailureViewProps) {
  const discardButton = onDiscard && <DiscardButton onDiscard={onDiscard} />;
  if (failure.errorCode === MODEL_DISABLED_ERROR_CODE) {
    return (
      <DisabledModel onRetry={onRetry} message={failure.errorMessage} modelChoice={modelChoice}>
        {discardButton}
      </DisabledModel>
    );
  }
  const reason = failure.errorMessage || "Please try again.";
  return (
    <Alert variant="destructive" className="flex items-start gap-3 py-2.5">
      <Icon name="IconTriangleExclamation" className="shrink-0" />
      <p className="min-w-0 flex-1 wrap-anywhere">
        {`Something went wrong while processing your previous message. ${reason}`}
      </p>
      <Button
        variant="outline"
        size="xs"
        analyticsId="error-retry"
        analyticsCategory="canvas-chat"
        onClick={onRetry}
      >
        Retry
      </Button>
      {discardButton}
    </Alert>
  );
}

function DiscardButton({ onDiscard }: { readonly onDiscard: () => void }) {
  return (
    <IconButton
      label="Discard message"
      side="top"
      size="iconXs"
      analyticsId="error-discard-message"
      analyticsCategory="canvas-chat"
      onClick={onDiscard}
    >
      <Icon name="IconCrossSmall" size={14} />
    </IconButton>
  );
}

interface DisabledModelProps {
  readonly onRetry: () => void;
  readonly message: string | undefined;
  readonly modelChoice: ModelChoice;
  readonly children: ReactNode;
}

function DisabledModel({ onRetry, message, modelChoice, children }: DisabledModelProps) {
  const { models } = useLlmModelOptions();
  const current = modelChoice.llmConfig.model?.value ?? modelChoice.selectedModelAlias ?? null;
  const [failed] = useState(current);
  const isAvailableAgain = models.some(({ value, enabled }) => value === failed && enabled !== false);
  return (
    <div role="alert" className="flex flex-col gap-3 rounded-lg bg-popover p-3 text-sm shadow-popover">
      <div className="flex gap-2.5">
        <Icon name="IconTriangleExclamation" className="mt-0.5 shrink-0 text-warning" />
        <div className="min-w-0 flex-1">
          <p className="font-medium">Model disabled</p>
          <p className="text-secondary-foreground wrap-anywhere">{message}</p>
        </div>
        {children}
      </div>
      <div className="flex items-center justify-between gap-2 pl-6.5">
        <LlmModelSelect {...modelChoice} size="iconSm" variant="outline" className="max-w-full" />
        <Button
          size="sm"
          disabled={current === failed && !isAvailableAgain}
          analyticsId="error-resend-model-disabled"
          analyticsCategory="canvas-chat"
          onClick={onRetry}
        >
          Resend
        </Button>
      </div>
    </div>
  );
}
