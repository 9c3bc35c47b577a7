import type { Connection, User } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import {
  formatReauthorizeDescription,
  getConnectorKind,
  getDisabledText,
  getReauthorizeText,
} from "@/client/things/connection/connection";

/** The last thing on a card, by which it is read from afar. */
export type ConnectionCardMark = "warning" | "connected" | "disabled" | "available";

export interface ConnectionCardState {
  readonly mark: ConnectionCardMark;
  /** What the mark says to people who hear it. */
  readonly markLabel?: string;
  /** The line below the name. */
  readonly status?: string;
  /** What the card says when it is pointed at. */
  readonly tooltip: string;
}

/** What a connector's card tells about it, to the person whose list it stands in. */
export function connectionCardState(connection: Connection): ConnectionCardState {
  const { connected, should_reauthorize, is_recommended, share } = connection;
  const description = formatReauthorizeDescription(connection.description);
  if (share) return sharedCardState(share, connected, description);
  if (connected && should_reauthorize) {
    const reason = getReauthorizeText(connection);
    return { mark: "warning", status: reason, tooltip: reason };
  }
  if (connected) return { mark: "connected", markLabel: "Connected", tooltip: description };
  const status = is_recommended ? {} : { status: description };
  if (getConnectorKind(connection) === "disabled") {
    const reason = getDisabledText(connection);
    return { ...status, mark: "disabled", markLabel: reason, tooltip: reason };
  }
  return { ...status, mark: "available", tooltip: description };
}

function sharedCardState(
  { owner, granted, available }: NonNullable<Connection["share"]>,
  connected: boolean,
  description: string,
): ConnectionCardState {
  const name = shareOwnerName(owner);
  if (!granted) {
    return {
      mark: "warning",
      markLabel: "No longer shared",
      status: "No longer shared with you",
      tooltip: "You can no longer use it. Open it to remove it.",
    };
  }
  const status = `Shared by ${name}`;
  if (!available) {
    const tooltip = `${name} needs to reconnect it before it can be used.`;
    return { mark: "warning", markLabel: "Unavailable", status, tooltip };
  }
  if (connected) return { mark: "connected", markLabel: "Connected", status, tooltip: description };
  return { mark: "available", status, tooltip: description };
}

function shareOwnerName(owner: User): string {
  return userDisplayName(owner) || "Somebody";
}
