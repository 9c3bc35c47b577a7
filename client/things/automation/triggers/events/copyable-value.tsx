/*
 * Shows a labelled value in full, with a button that copies it and confirms the copy. The value
 * breaks anywhere, so a long address stays within the dialog.
 */
import { CopyButton } from "@/client/kit/basics/copy-button";
import { Icon } from "@/client/kit/icons/icon";

interface CopyableValueProps {
  /**
   * Also names the button, the message and the analytics id: "Webhook URL" reports as
   * "webhook-url-copy", so a new wording changes the id as well.
   */
  readonly label: string;
  readonly value: string;
}

/** An address that people take somewhere else. */
export function CopyableValue({ label, value }: CopyableValueProps) {
  return (
    <div className="flex flex-col items-start gap-1.5">
      <span className="font-medium text-sm">{label}</span>
      <code className="select-text break-all font-mono text-secondary-foreground text-xs">{value}</code>
      <CopyButton
        text={value}
        copiedMessage={`${label} copied to clipboard`}
        variant="outline"
        size="xs"
        analyticsId={`${label.toLowerCase().replaceAll(" ", "-")}-copy`}
        analyticsCategory="agent-triggers-dialog"
        feedbackContent={
          <>
            <Icon name="IconCheckmark2" size={12} />
            Copied
          </>
        }
      >
        <Icon name="IconSquareBehindSquare2" size={12} />
        Copy {label}
      </CopyButton>
    </div>
  );
}
