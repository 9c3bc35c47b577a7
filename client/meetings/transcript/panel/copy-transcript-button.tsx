/*
 * Copies the transcript as text and shows how that went. A click formats the items of the latest
 * render, hands the text to the clipboard hook and waits for its result. Success turns the icon
 * into a check mark through isCopied, and failure brings up a toast.
 */
import type { TranscriptItem } from "@/api/types";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import type { ButtonSize } from "@/client/kit/buttons/button-variants";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { formatTranscriptText } from "@/client/meetings/transcript/transcript-text";

const LABEL = "Copy transcript";
const COPIED_MS = 1500;

interface CopyTranscriptButtonProps {
  readonly transcriptItems: readonly TranscriptItem[];
  readonly size: ButtonSize;
}

/** Its text is written only when somebody wants it: a live transcript changes several times a second. */
export function CopyTranscriptButton({ transcriptItems, size }: CopyTranscriptButtonProps) {
  const [copy, isCopied] = useCopyToClipboard(COPIED_MS);
  const copyTranscript = async () => {
    // A falsy result counts as failure. Without this test a copy that failed would look like a
    // button that did nothing.
    if (!(await copy(formatTranscriptText(transcriptItems)))) {
      showErrorToast("The transcript could not be copied");
    }
  };
  return (
    <Tooltip content={LABEL}>
      <FeedbackButton
        aria-label={LABEL}
        variant="ghost"
        size={size}
        analyticsId="copy-transcript"
        isConfirmed={isCopied}
        feedbackContent={<Icon name="IconCheckmark2" />}
        onClick={() => void copyTranscript()}
      >
        <Icon name="IconSquareBehindSquare2" className="text-icon-stroke" />
      </FeedbackButton>
    </Tooltip>
  );
}
