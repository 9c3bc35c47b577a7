/*
 * Draws the account of a connection as a single row: the account as the title, its details joined
 * by dots, and the actions at the end. Reconnecting gets a button of its own, and what remains
 * goes into a menu, so that the most pressing action takes one click.
 */
import { Fragment } from "react";
import type { Connection } from "@/api/types";
import { DetailListRow } from "@/client/connections/detail-page/detail-section";
import type { ConnectionAccountAction } from "@/client/connections/dialog/account/connection-account-action";
import { ConnectionAccountActionButton } from "@/client/connections/dialog/account/connection-account-action-button";
import { ConnectionLinkValue } from "@/client/connections/dialog/account/connection-link-value";
import { mcpLogoUrl } from "@/client/core/logos/logos";
import { useRelativeTime } from "@/client/core/ui/use-relative-time";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { getConnectionAccountFields } from "@/client/things/connection/connection";

interface ConnectorAccountRowProps {
  readonly row: Connection;
  readonly actions: readonly ConnectionAccountAction[];
  readonly setUpByLabel?: string | undefined;
}

/** As whom the person is connected and since when, with what can be done about that. */
export function ConnectorAccountRow({ row, actions, setUpByLabel }: ConnectorAccountRowProps) {
  // The fallback stands in only for an undefined account, not for null or an empty text.
  const { account = "Connected account", name, email } = getConnectionAccountFields(row);
  // Only native connections carry a user and a workspace; for others both are undefined, and the
  // title gets no address to link to.
  const { user, workspace } = row.data?.type === "native" ? row.data : {};
  const connectedTime = useRelativeTime(row.connected_at);
  const reconnect = actions.find(({ kind }) => kind === "reconnect");
  // Compares the action itself and not its kind, so only the one that has the button is taken out
  // of the menu.
  const others = actions.filter((action) => action !== reconnect);
  // Missing details are dropped before the dots are placed, so none stands at the start or twice
  // in a row. With only a name and a workspace, two entries remain and a single dot comes before
  // the one at index 1.
  const details = [
    name,
    email,
    workspace && (
      <ConnectionLinkValue
        inline
        value={workspace.name}
        url={workspace.url}
        analyticsId={`connection-workspace-external-link-${row.name}`}
      />
    ),
    connectedTime && `Connected ${connectedTime}`,
    setUpByLabel,
  ].filter(Boolean);
  return (
    <DetailListRow
      icon={<ConnectionLogo connection={row} fallbackUrl={mcpLogoUrl} className="size-4.5" />}
      title={
        <ConnectionLinkValue
          inline
          value={account}
          url={user?.url}
          analyticsId={`connection-account-external-link-${row.name}`}
        />
      }
      detail={details.map((detail, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: texts without a state of their own.
        <Fragment key={index}>
          {index > 0 && " · "}
          {detail}
        </Fragment>
      ))}
      trailing={
        actions.length > 0 && (
          <>
            {reconnect && <ConnectionAccountActionButton action={reconnect} />}
            {others.length > 0 && <ConnectorAccountMenu actions={others} account={account} />}
          </>
        )
      }
    />
  );
}

/**
 * The caller hands over at least one action, so the menu is never opened empty.
 */
interface ConnectorAccountMenuProps {
  readonly actions: readonly ConnectionAccountAction[];
  readonly account: string;
}

/**
 * The kind of an action is its key here, so two of the same kind must not be passed. The account
 * goes into the label because the trigger shows only an icon.
 */
function ConnectorAccountMenu({ actions, account }: ConnectorAccountMenuProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        variant="ghost"
        size="iconSm"
        aria-label={`Manage ${account}`}
        analyticsId="connector-page-account-menu"
        analyticsCategory="connector-page"
      >
        <Icon name="IconDotGrid1x3Horizontal" />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {actions.map(({ kind, label, analyticsId, onSelect }) => (
          <DropdownMenuItem
            key={kind}
            variant={kind === "disconnect" ? "danger" : undefined}
            analyticsId={analyticsId}
            analyticsCategory="settings"
            onSelect={onSelect}
          >
            {label}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
