/*
 * Renders an action button that opens the feedback dialog set up for one sentiment. The sentiment
 * selects a whole entry of `assistantFeedbackOptions`, which supplies the button's label, icon and
 * analytics id as well as the dialog's settings; the message's id travels along as debug data.
 */
import { assistantFeedbackOptions } from "@/client/chat/store/chat-help";
import { useFeedbackDialog } from "@/client/core/ui/feedback-dialog";
import { MessageActionButton } from "./message-action-button";

interface MessageFeedbackButtonProps {
  readonly sentiment: keyof typeof assistantFeedbackOptions;
  readonly messageId: string;
  readonly disabled: boolean;
}

/** Rates an answer, with a few words on why. */
export function MessageFeedbackButton({ sentiment, messageId, disabled }: MessageFeedbackButtonProps) {
  const { openFeedbackDialog } = useFeedbackDialog();
  const { analyticsId, label, icon, dialog, feedbackSource } = assistantFeedbackOptions[sentiment];
  return (
    <MessageActionButton
      analyticsId={analyticsId}
      label={label}
      icon={icon}
      disabled={disabled}
      onClick={() =>
        openFeedbackDialog({
          ...dialog,
          feedbackSource,
          additionalDebugData: `Assistant message ID: ${messageId}`,
        })
      }
    />
  );
}
