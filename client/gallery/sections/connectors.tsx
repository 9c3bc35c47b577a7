/*
 * Lays out the connector cards, the connect and disconnect controls and the status icons in their
 * different states. Most of those states are written in as literal props, so pressing a control
 * doesn't move a specimen into another state. The Claude Code card is different: it takes its
 * state from a hook called during render, and the email card is given no props at all. Small
 * sample objects above the component feed the logos and the owner's mark.
 */
import type { Connection, User } from "@/api/types";
import { githubLogoUrl, mcpLogoUrl } from "@/client/core/logos/logos";
import { Specimen } from "@/client/gallery/specimen";
import { CardGrid } from "@/client/kit/basics/card";
import { ClaudeCodeConnectorCard } from "@/client/things/connection/cards/claude-code/claude-code-connector-card";
import { useClaudeCodeMcpStatus } from "@/client/things/connection/cards/claude-code/use-claude-code-mcp-status";
import {
  ConnectionButton,
  DisabledConnectionButton,
} from "@/client/things/connection/cards/connection-button";
import { ConnectionLogo, ConnectionLogoWithOwner } from "@/client/things/connection/cards/connection-logo";
import { ConnectionStatusControl } from "@/client/things/connection/cards/connection-status-control";
import {
  ConnectorCard,
  ConnectorCardMark,
  ConnectorCardSkeleton,
  CoverButton,
  sharedConnectionHighlight,
} from "@/client/things/connection/cards/connector-card";
import { IngressEmailConnectorCard } from "@/client/things/connection/cards/ingress-email/ingress-email-connector-card";
import { IntegrationStatusIcon } from "@/client/things/connection/cards/integration-status-icon";

/**
 * Pick keeps the sample down to the one field the logo needs, so no complete connection has to be
 * invented. The plain and the shared GitHub card both use it.
 */
const github: Pick<Connection, "logo_url"> = { logo_url: githubLogoUrl };
/**
 * The owner shown on the shared card. The name is typed out again in that card's label and
 * subtitle, so change the three together.
 */
const ben: User = { id: "user_ben", full_name: "Ben Okafor" };
/**
 * Lets the status controls have the disconnect handler they are given without anything being
 * disconnected.
 */
const doNothing = () => {};

/**
 * The hook inside the Claude Code card's props runs on each render of this component, so it must
 * stay unconditional: moving it into a branch or a callback would break React's order of hooks.
 * The Warehouse card passes an empty connection to show the fallback logo, together with a
 * subtitle too long for a narrow card. The status icons go from icon alone, to icon with status,
 * to status alone, to neither.
 */
function Connectors() {
  return (
    <>
      <Specimen title="Cards" note="One height, whatever they are about. Plus signs show under the pointer.">
        <CardGrid minCardWidth={320} className="gap-2">
          <ConnectorCard
            cover={<CoverButton label="GitHub" />}
            logo={<ConnectionLogo connection={github} className="size-7" />}
            title="GitHub"
          >
            <ConnectorCardMark isConnected />
          </ConnectorCard>
          <ConnectorCard
            cover={<CoverButton label="Warehouse" />}
            logo={<ConnectionLogo connection={{}} fallbackUrl={mcpLogoUrl} className="size-7" />}
            title="Warehouse"
            subtitle="Look up stock, orders and suppliers in every one of the four warehouses"
          >
            <ConnectorCardMark isConnected={false} />
          </ConnectorCard>
          <ConnectorCard
            cover={<CoverButton label="GitHub, shared by Ben Okafor" />}
            className={sharedConnectionHighlight}
            logo={
              <ConnectionLogoWithOwner
                logo={<ConnectionLogo connection={github} className="size-7" />}
                owner={ben}
              />
            }
            title="GitHub"
            subtitle="Shared by Ben Okafor"
          />
          <ConnectorCardSkeleton />
          <ClaudeCodeConnectorCard claudeCode={useClaudeCodeMcpStatus()} />
          <IngressEmailConnectorCard />
        </CardGrid>
      </Specimen>
      <Specimen title="Connect, reconnect, disconnect">
        <ConnectionButton analyticsId="gallery" href="/integrations/slack/connect">
          Connect
        </ConnectionButton>
        <ConnectionButton analyticsId="gallery" href="/integrations/slack/connect" isLoading>
          Connect
        </ConnectionButton>
        <DisabledConnectionButton />
        <ConnectionStatusControl enabled isConnected analyticsId="gallery" onDisconnect={doNothing} />
        <ConnectionStatusControl
          enabled
          isConnected
          needsReauth
          href="/integrations/slack/connect"
          analyticsId="gallery"
          onDisconnect={doNothing}
        />
        <ConnectionStatusControl
          enabled={false}
          disabledReason="Only admins can manage organization connections"
          isConnected
          analyticsId="gallery"
          onDisconnect={doNothing}
        />
      </Specimen>
      <Specimen title="What became of a proposal">
        <IntegrationStatusIcon size="md" icon={githubLogoUrl} />
        <IntegrationStatusIcon size="md" icon={githubLogoUrl} status={{ status: "accepted" }} />
        <IntegrationStatusIcon size="md" status={{ status: "rejected" }} />
        <IntegrationStatusIcon />
      </Specimen>
    </>
  );
}

export default { title: "Connectors", view: Connectors };
