/*
 * Renders an icon button that copies the link `buildConnectorLink` makes from the connection. The
 * link is built on each render, not on the click. Since the button holds only an icon, its
 * `aria-label` gives it a name, which the dialog's tests also use to find it.
 */
import type { Connection } from "@/api/types";
import { CopyButton } from "@/client/kit/basics/copy-button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { buildConnectorLink } from "@/client/things/connection/connection";

/** Copies an address at which others find the connector. */
export function CopyConnectorLinkButton({ connection }: { readonly connection: Connection }) {
  return (
    <Tooltip content="Copy link">
      <CopyButton
        text={buildConnectorLink(connection)}
        copiedMessage="Link copied to clipboard"
        variant="secondary"
        size="iconSm"
        aria-label="Copy link"
        analyticsId={`share-connection-${connection.name}`}
        analyticsCategory="settings"
      >
        <Icon name="IconChainLink4" />
      </CopyButton>
    </Tooltip>
  );
}
