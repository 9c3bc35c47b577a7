import type { OrgConnection } from "@/api/types";
import { channelTypeProviders } from "@/client/kit/forms/channel-types";
import { buildIntegrationConnectUrl } from "./integration-utils";

interface OrgChannelSystem {
  /** The type of its installations. */
  readonly provider: OrgConnection["data"]["type"];
  /** Where an admin connects it, if that happens outside the client. */
  readonly getConnectUrl?: () => string;
}

const getSlackConnectUrl = () => buildIntegrationConnectUrl("slack");
const getDiscordConnectUrl = () => buildIntegrationConnectUrl("discord");
const getTeamsConnectUrl = () => buildIntegrationConnectUrl("teams");
const getLinearConnectUrl = () => buildIntegrationConnectUrl("linear", { type: "organization" });
const getGitHubConnectUrl = () => buildIntegrationConnectUrl("github", { type: "installation" });
const getZoomConnectUrl = () => buildIntegrationConnectUrl("zoom");

/**
 * The services that an organisation installs for everyone, under the names that addresses have for them. Installations
 * and connect addresses have names of their own; what a place in a service is called, `channelTypeProviders` tells.
 */
export const orgChannelSystems = {
  slack: { provider: "slack", getConnectUrl: getSlackConnectUrl },
  discord: { provider: "discord", getConnectUrl: getDiscordConnectUrl },
  microsoft_teams: { provider: "microsoft_teams", getConnectUrl: getTeamsConnectUrl },
  linear: { provider: "linear", getConnectUrl: getLinearConnectUrl },
  github: { provider: "github_installation", getConnectUrl: getGitHubConnectUrl },
  zoom: { provider: "zoom", getConnectUrl: getZoomConnectUrl },
  ingress_email: { provider: "ingress_email" },
} as const satisfies Readonly<Record<string, OrgChannelSystem>>;

export type OrgChannelKey = keyof typeof orgChannelSystems;

const connectUrlBuilders: ReadonlyMap<string, () => string> = new Map(
  Object.entries(channelTypeProviders).flatMap(([place, system]) => {
    const { getConnectUrl } = orgChannelSystems[system];
    return [
      [place, getConnectUrl],
      [system, getConnectUrl],
    ];
  }),
);

/** The same by the word that documents and automations have for a service or for a place in it. */
export function getIntegrationConnectUrl(key: string): string | undefined {
  return connectUrlBuilders.get(key)?.();
}
