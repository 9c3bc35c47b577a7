/*
 * Draws a grid of tiles through which an organisation's outside systems are connected. Each
 * system's tile takes its provider and connect address from `orgChannelSystems`, asks for the
 * organisation's connection to that provider, and puts a link over the whole card. Discord's tile
 * depends on a feature flag, while GitHub's and Linear's also come as a pair for use elsewhere.
 */
import { useState } from "react";
import { CONNECTOR_GRID } from "@/client/connections/page/grid/connections-grid";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { CardGrid } from "@/client/kit/basics/card";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ConnectionLogo } from "@/client/things/connection/cards/connection-logo";
import { ConnectorCard, ConnectorCardMark } from "@/client/things/connection/cards/connector-card";
import { IngressEmailConnectorCard } from "@/client/things/connection/cards/ingress-email/ingress-email-connector-card";
import { orgChannelSystems } from "@/client/things/connection/org-channel-systems";
import { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";

/**
 * The keys double as the type of `system`, so a tile can only be asked for where there is a text
 * here. Each key is also looked up in `orgChannelSystems`.
 */
const DESCRIPTIONS = {
  github: "@mention Korvel in pull requests and issues to review code and make changes.",
  linear: "@mention Korvel in Linear issues to take action with full workspace context.",
  discord: "@mention Korvel in Discord to have it do work.",
} as const;

/** What admins connect for the whole organisation, apart from the team's chat tool. */
export function TeamChannelTiles() {
  const { features } = useFeaturesConfig();
  return (
    <CardGrid {...CONNECTOR_GRID}>
      <GitHubLinearChannelTiles />
      {features.connect_discord && <OnboardingChannelTile system="discord" />}
      <IngressEmailConnectorCard />
    </CardGrid>
  );
}

/**
 * Brings no grid of its own: both tiles become direct children of whatever grid it is put in.
 */
export function GitHubLinearChannelTiles() {
  return (
    <>
      <OnboardingChannelTile system="github" />
      <OnboardingChannelTile system="linear" />
    </>
  );
}

/** Leads to where a system is connected for the whole organisation, and says whether it is. */
function OnboardingChannelTile({ system }: { readonly system: keyof typeof DESCRIPTIONS }) {
  const { provider, getConnectUrl } = orgChannelSystems[system];
  // A missing `connection` counts as not connected, also while it still loads; `isLoading` goes to
  // the mark beside it to tell the two apart.
  const { connection, isLoading } = useOrgIntegrationConnection(provider);
  // The function itself is handed over, not its result: React calls it when the tile mounts and
  // keeps the address, so later renders don't change the link.
  const [connectUrl] = useState(getConnectUrl);
  const { name, logoUrl = null } = resourceSource(system);
  const description = DESCRIPTIONS[system];
  return (
    <Tooltip content={description} side="bottom">
      <ConnectorCard
        cover={
          <ExternalLink
            unstyled
            data-slot="cover-link"
            href={connectUrl}
            aria-label={name}
            analyticsId={`onboarding-channel-${system}`}
            analyticsCategory="onboarding"
            className="absolute inset-0 rounded-[inherit]"
          />
        }
        logo={<ConnectionLogo connection={{ logo_url: logoUrl }} className="size-7" />}
        title={name}
        subtitle={description}
      >
        <ConnectorCardMark isLoading={isLoading} isConnected={connection !== undefined} />
      </ConnectorCard>
    </Tooltip>
  );
}
