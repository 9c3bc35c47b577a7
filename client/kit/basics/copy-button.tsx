import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { FeedbackButton, type FeedbackButtonProps } from "./feedback-button";

const COPIED_MS = 1500;

interface CopyButtonProps extends Omit<FeedbackButtonProps, "isConfirmed" | "feedbackContent"> {
  text: string;
  /** A toast for what people take somewhere else at once. Without it the tick on the button is enough. */
  copiedMessage?: string;
  failedMessage?: string;
  /** In place of a tick. */
  feedbackContent?: FeedbackButtonProps["feedbackContent"];
}

const TICK = <Icon name="IconCheckmark2" />;
const SHEETS = <Icon name="IconSquareBehindSquare2" className="text-icon-stroke" />;

/** Copies a text, with a tick in its place for a moment; says so when that fails. Draws a `button`. */
export function CopyButton({
  text,
  copiedMessage,
  failedMessage = "Failed to copy to clipboard",
  feedbackContent = TICK,
  children = SHEETS,
  onClick,
  ...props
}: CopyButtonProps) {
  const [copy, isCopied] = useCopyToClipboard(COPIED_MS);
  const copyText = async () => {
    if (!(await copy(text))) showErrorToast(failedMessage);
    else if (copiedMessage) showSuccessToast(copiedMessage);
  };
  return (
    <FeedbackButton
      {...props}
      isConfirmed={isCopied}
      feedbackContent={feedbackContent}
      onClick={(event) => {
        void copyText();
        // A tooltip around the button closes on this.
        onClick?.(event);
      }}
    >
      {children}
    </FeedbackButton>
  );
}
