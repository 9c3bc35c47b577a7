import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { Icon } from "@/client/kit/icons/icon";
import { copyValueWithToast } from "./copy-value-with-toast";

const COPIED_MS = 1500;

interface CopyButtonProps {
  /** What is copied, as toasts name it: "Access token". */
  readonly label: string;
  readonly text: string;
  readonly analyticsId: string;
  readonly className?: string;
}

/** Copies a text; a tick stands in place of its icon for a moment. */
export function CopyButton({ label, text, analyticsId, className }: CopyButtonProps) {
  const [copy, isCopied] = useCopyToClipboard(COPIED_MS);
  return (
    <FeedbackButton
      variant="outline"
      size="iconSm"
      className={className}
      aria-label={`Copy ${label}`}
      feedbackContent={<Icon name="IconCheckmark2" size={14} />}
      isConfirmed={isCopied}
      onClick={() => void copyValueWithToast(copy, label, text)}
      analyticsId={analyticsId}
      analyticsCategory="audit-log"
    >
      <Icon name="IconSquareBehindSquare2" size={14} />
    </FeedbackButton>
  );
}
