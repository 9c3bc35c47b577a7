import type { OrgConnection } from "@/api/types";
import { formatReauthorizeDescription } from "@/client/things/connection/connection";
import { ORG_CHANNELS, type OrgChannel, type OrgChannelAvailability } from "./org-channels";

/** A channel as it stands with the organisation. */
export interface OrgChannelStatus {
  readonly channel: OrgChannel;
  readonly connected: boolean;
  /** One of its installations, at least, has lost its access. */
  readonly needsReconnect?: boolean;
  /** What the first of those says of that. */
  readonly reauthorizeDescription?: string | null | undefined;
  /** Null as long as it isn't known. */
  readonly available: boolean | null;
}

/** Switches and installations are null until they are loaded. */
export function resolveOrgChannels(
  features: Readonly<Record<string, boolean>> | null,
  connections: readonly OrgConnection[] | null,
): OrgChannelStatus[] {
  return ORG_CHANNELS.map((channel) => {
    const state = summarizeChannelConnections(
      (connections ?? []).filter(({ data }) => data.type === channel.provider),
    );
    const isConnected = connections && state.connected;
    return {
      channel,
      ...state,
      available: isOrgChannelAvailable(channel.availability, features, isConnected),
    };
  });
}

function summarizeChannelConnections(connections: readonly OrgConnection[]) {
  if (connections.length === 0) return { connected: false };
  const broken = connections.find(({ should_reauthorize }) => should_reauthorize);
  if (!broken) return { connected: true, needsReconnect: false };
  return {
    connected: true,
    needsReconnect: true,
    reauthorizeDescription: broken.reauthorize_description,
  };
}

function isOrgChannelAvailable(
  availability: OrgChannelAvailability,
  features: Readonly<Record<string, boolean>> | null,
  connected: boolean | null,
): boolean | null {
  if (availability.kind === "always") return true;
  if (!features) return null;
  if (features[availability.flag] === true) return true;
  return availability.kind === "flag_or_connected" ? connected : false;
}

/** Why a channel must be connected again, for those who can do that; else null. */
export function getChannelReconnectNotice(
  { needsReconnect, reauthorizeDescription }: OrgChannelStatus,
  isAdmin: boolean,
): string | null {
  if (!isAdmin || !needsReconnect) return null;
  return (
    formatReauthorizeDescription(reauthorizeDescription) || "Reconnect this channel to continue using it."
  );
}
