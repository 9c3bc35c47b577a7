import type { Connection } from "@/api/types";
import { buildConnectorLink } from "@/client/connections/model/connection";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** Copies an address at which others find the connector. */
export function CopyConnectorLinkButton({ connection }: { readonly connection: Connection }) {
  const [copy, isCopied] = useCopyToClipboard();
  const copyLink = async () => {
    if (await copy(buildConnectorLink(connection))) showSuccessToast("Link copied to clipboard");
    else showErrorToast("Failed to copy to clipboard");
  };
  return (
    <Tooltip content="Copy link">
      <FeedbackButton
        variant="secondary"
        size="iconSm"
        aria-label="Copy link"
        analyticsId={`share-connection-${connection.name}`}
        analyticsCategory="settings"
        isConfirmed={isCopied}
        feedbackContent={<Icon name="IconCheckmark2" />}
        onClick={() => void copyLink()}
      >
        <Icon name="IconChainLink4" />
      </FeedbackButton>
    </Tooltip>
  );
}
