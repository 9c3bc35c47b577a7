/*
 * Shows one connection as a row whose status control is fitted to the reader's rights. The
 * connection's type decides whether its menu offers the details of indexed data, and the admin
 * right whether the installation's own entries join them.
 */
import { ConnectionDetailsDialog } from "@/client/connections/channels/details/connection-details-dialog";
import { DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { ConnectionStatusControl } from "@/client/things/connection/cards/connection-status-control";
import { type ChannelInstallation, supportsIndexedData } from "../channel-state";
import { useChannelRights } from "../use-channel-rights";
import { OrgConnectionRow } from "./org-connection-row";

/** One connection of a channel with what can be done about it. */
export function ChannelInstallationRow({ installation }: { readonly installation: ChannelInstallation }) {
  const { isAdmin, canManage, adminReason } = useChannelRights();
  // What remains, the address, callbacks, loading state and analytics id, is passed on unchanged.
  // It is spread first, so the props set after it win.
  const { connection, badge, adminMenuItems, ...control } = installation;
  // False for members. On a Slack connection a member's menu therefore gets the details alone,
  // with no separator and without the right to sync.
  const adminItems = isAdmin && adminMenuItems;
  const hasDetails = supportsIndexedData(connection);
  // A connection that doesn't say whether it is editable counts as manageable. The need to
  // reconnect is passed on only to people who can manage, as others couldn't act on it.
  return (
    <OrgConnectionRow
      connection={connection}
      badge={badge}
      action={
        <ConnectionStatusControl
          {...control}
          isConnected
          enabled={canManage}
          disabledReason={adminReason}
          canManage={connection.editable ?? true}
          canDisconnect={isAdmin}
          needsReauth={canManage && connection.should_reauthorize === true}
          extraDropdownItems={
            (adminItems || hasDetails) && (
              <>
                {adminItems}
                {adminItems && hasDetails && <DropdownMenuSeparator />}
                {hasDetails && <ConnectionDetailsDialog connection={connection} canSync={isAdmin} />}
              </>
            )
          }
        />
      }
    />
  );
}
