/*
 * Shows a labelled value in full, with a button that copies it. A click waits for the clipboard
 * hook's answer and reports it in a toast, while the hook's second value switches the button to
 * its "Copied" look.
 */
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";

interface CopyableValueProps {
  readonly label: string;
  readonly value: string;
}

/** An address that people take somewhere else. */
export function CopyableValue({ label, value }: CopyableValueProps) {
  const [copy, isCopied] = useCopyToClipboard();
  const handleClick = async () => {
    // The toast depends on what `copy` resolves to, so success isn't announced before the copy is
    // done.
    if (await copy(value)) showSuccessToast(`${label} copied to clipboard`);
    else showErrorToast("Failed to copy to clipboard");
  };
  // The analytics id is built from the label: "Webhook URL" gives "webhook-url-copy". Rewording a
  // label therefore changes the id too.
  return (
    <div className="flex flex-col items-start gap-1.5">
      <span className="font-medium text-sm">{label}</span>
      <code className="select-text break-all font-mono text-secondary-foreground text-xs">{value}</code>
      <FeedbackButton
        variant="outline"
        size="xs"
        analyticsId={`${label.toLowerCase().replaceAll(" ", "-")}-copy`}
        analyticsCategory="agent-triggers-dialog"
        isConfirmed={isCopied}
        feedbackContent={
          <>
            <Icon name="IconCheckmark2" size={12} />
            Copied
          </>
        }
        onClick={() => void handleClick()}
      >
        <Icon name="IconSquareBehindSquare2" size={12} />
        Copy {label}
      </FeedbackButton>
    </div>
  );
}
