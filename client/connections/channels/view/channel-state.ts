import type { ReactNode } from "react";
import type { OrgConnection } from "@/api/types";
import type { OrgChannelAvailability } from "@/client/connections/channels/catalogue/org-channels";
import type { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";

interface ChannelControl {
  readonly isLoading: boolean;
  readonly analyticsId: string;
}

interface ConnectControl extends ChannelControl {
  /** Where connecting begins, outside the client. */
  readonly href: string;
  readonly onConnect: () => void;
}

/** What there is to do with a channel as a whole. */
export type ChannelAction =
  | (ConnectControl & { readonly kind: "connect" })
  /** For channels that may have several connections. The label counts from the second one on. */
  | (ConnectControl & { readonly kind: "add"; readonly label: string })
  /** For channels that need nothing but a word to the service. */
  | (ChannelControl & { readonly kind: "enable"; readonly onEnable: () => void })
  | (ChannelControl & { readonly kind: "disconnect"; readonly onDisconnect: () => void });

/** One workspace, server or tenant that a channel is connected to. */
export interface ChannelInstallation extends ConnectControl {
  readonly connection: OrgConnection;
  readonly onDisconnect: () => void;
  /** A word beside its name. */
  readonly badge?: string | undefined;
  /** Further entries of its menu, for admins. */
  readonly adminMenuItems?: ReactNode;
}

/** A channel that is offered only because it is connected has been switched off since. */
export function isChannelFeatureEnabled(
  availability: OrgChannelAvailability,
  features: Readonly<Record<string, boolean>>,
): boolean {
  return availability.kind !== "flag_or_connected" || features[availability.flag] === true;
}

const INDEXED: ReadonlySet<string> = new Set<OrgConnection["data"]["type"]>([
  "discord",
  "github_installation",
  "linear",
  "microsoft_teams",
  "slack",
]);

/** Whether the service keeps what it has read there. */
export function supportsIndexedData({ data }: OrgConnection): boolean {
  return INDEXED.has(data.type);
}

/** A channel with one connection: what there is to do is to make it, or stands beside it. */
export function singleInstallationState(
  integration: ReturnType<typeof useOrgIntegrationConnection>,
  control: Pick<ConnectControl, "href" | "analyticsId">,
): { readonly action: ChannelAction | null; readonly installations: readonly ChannelInstallation[] } {
  const { connection, isLoading, startConnectionStatusPolling: onConnect } = integration;
  if (!connection) {
    return { action: { kind: "connect", ...control, onConnect, isLoading }, installations: [] };
  }
  const onDisconnect = () => void integration.disconnectConnection(connection);
  return { action: null, installations: [{ connection, ...control, onConnect, onDisconnect, isLoading }] };
}
