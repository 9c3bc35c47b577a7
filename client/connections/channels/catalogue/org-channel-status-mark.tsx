/*
 * Draws a channel's status through the shared connection mark; the reconnect notice is null for
 * anyone but an admin, so other people see a broken channel simply as connected.
 */
import { ConnectionStatusMark } from "@/client/connections/detail-page/connection-status-mark";
import { getChannelReconnectNotice, type OrgChannelStatus } from "./org-channel-status";

interface OrgChannelStatusMarkProps {
  readonly connection: OrgChannelStatus;
  readonly isAdmin: boolean;
}

/** Whether a channel is connected, and for admins whether it works. */
export function OrgChannelStatusMark({ connection, isAdmin }: OrgChannelStatusMarkProps) {
  return (
    <ConnectionStatusMark
      connected={connection.connected}
      reconnectDescription={getChannelReconnectNotice(connection, isAdmin)}
    />
  );
}
