/*
 * Draws the entries of one form in order: questions become fields, and the submit entry becomes
 * the Dismiss and Submit buttons. The fields keep their answers in a draft under the message id,
 * and submitting reads that draft, turns it into one text, sends it to the chat and then settles
 * the draft. This component itself holds no answers, only whether a reply is being sent.
 */
import { useState } from "react";
import { useChatComposer } from "@/client/chat/composer/chat-composer-context";
import { sayInChat } from "@/client/chat/panel/prompts/say-in-chat";
import type { AgentPrompt } from "@/client/chat/transcript/transcript-item";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { AgentPromptField } from "./agent-prompt-field";
import { composePromptReply } from "./compose-prompt-reply";
import { getPromptAnswers, settlePromptAnswers } from "./prompt-answers";

export interface AgentPromptFormProps {
  readonly prompts: readonly AgentPrompt[];
  /** Only the newest questions can be answered. */
  readonly isLastAgentTextMessage: boolean;
  /** All forms of a message are answered by one reply. */
  readonly messageId: string;
  readonly chatId: string;
  readonly canvasId: string;
  readonly onDismiss: () => void;
}

/** The questions of one form, and what sends the answers. */
export function AgentPromptForm({
  prompts,
  isLastAgentTextMessage,
  messageId,
  chatId,
  canvasId,
  onDismiss,
}: AgentPromptFormProps) {
  const use24h = useUses24HourClock();
  const composer = useChatComposer();
  const [isSending, setIsSending] = useState(false);

  const submit = async () => {
    if (!chatId) {
      showErrorToast("Failed to submit prompt");
      reportException(new Error("Unexpected prompt without chat id"));
      return;
    }
    // Gives the reply its order: answers from other forms of the message come first, then these.
    // If "Why?" was answered in an earlier form and this one asks "Who?", the text starts with
    // "Why?".
    const questions = prompts.filter(({ prompt }) => prompt !== "submit").map(({ question }) => question);
    // Disables Submit while the reply is on its way, so that a second press can't send it twice.
    setIsSending(true);
    // The button goes, and what is said next is written there.
    composer.focus();
    await sayInChat(
      { canvasId, chatId },
      composePromptReply(getPromptAnswers(messageId), { use24h, questions }),
    );
    // Comes after the wait. The reply was composed before sending began, so settling the draft
    // can't change what is sent.
    settlePromptAnswers(messageId);
    setIsSending(false);
  };

  const dismiss = () => {
    onDismiss();
    composer.focus();
  };

  return prompts.map(({ prompt, question, rruleExpression }, place) => {
    // Questions may repeat, and they keep their order.
    const key = `${place} ${question}`;
    if (prompt !== "submit") {
      return (
        <AgentPromptField
          key={key}
          {...{ question, rruleExpression, messageId, isLastAgentTextMessage }}
          promptType={prompt}
        />
      );
    }
    // In an older message the fields stay on view, disabled, but neither button is drawn.
    if (!isLastAgentTextMessage) return null;
    return (
      <div key={key} className="flex justify-end gap-2 pt-1">
        <Button variant="ghost" size="sm" analyticsId="dismiss-prompt" onClick={dismiss}>
          Dismiss
        </Button>
        <Button size="sm" analyticsId="submit-prompt" disabled={isSending} onClick={() => void submit()}>
          Submit
        </Button>
      </div>
    );
  });
}
