/*
 * Shows the available channels as a grid of cards. The grid reads the admin right once and hands
 * it to each card along with the channel's status; the card uses the pair for both the notice and
 * the status mark, so the two speak to the same reader.
 */
import {
  getChannelReconnectNotice,
  type OrgChannelStatus,
} from "@/client/connections/channels/catalogue/org-channel-status";
import { OrgChannelStatusMark } from "@/client/connections/channels/catalogue/org-channel-status-mark";
import { useOrgChannelStatuses } from "@/client/connections/channels/catalogue/use-org-channel-statuses";
import { CONNECTOR_GRID } from "@/client/connections/page/grid/connections-grid";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { CardGrid } from "@/client/kit/basics/card";
import { CoverLink } from "@/client/kit/basics/cover-link";
import { ConnectorCard } from "@/client/things/connection/cards/connector-card";

/** The organisation's channels as cards, each of which leads to the channel's page. */
export function OrgChannelGrid() {
  const isAdmin = useIsOrgAdmin();
  // Only a truthy availability passes, so a channel whose availability is still undecided is left
  // out just like one that isn't offered.
  const statuses = useOrgChannelStatuses().filter(({ available }) => available);
  return (
    <CardGrid {...CONNECTOR_GRID} role="list" aria-label="Channels">
      {statuses.map((status) => (
        <OrgChannelGridCard key={status.channel.key} status={status} isAdmin={isAdmin} />
      ))}
    </CardGrid>
  );
}

interface OrgChannelGridCardProps {
  readonly status: OrgChannelStatus;
  readonly isAdmin: boolean;
}

function OrgChannelGridCard({ status, isAdmin }: OrgChannelGridCardProps) {
  const { key, name, description, Logo } = status.channel;
  // A notice takes the place of the description, so a card never shows both. For a Slack
  // connection that must be renewed, an admin reads the reason, while a member still reads the
  // description.
  const notice = getChannelReconnectNotice(status, isAdmin);
  // The link in the cover slot has no text of its own, so the channel's name is given to it as a
  // label.
  return (
    <ConnectorCard
      role="listitem"
      cover={
        <CoverLink
          to="/customize/channels/$key"
          params={{ key }}
          aria-label={name}
          data-tab-title={name}
          analyticsId="channel-card-open-page"
          analyticsCategory="customize"
        />
      }
      logo={<Logo className="size-7" />}
      title={name}
      subtitle={notice ? <span className="text-warning">{notice}</span> : description}
    >
      <OrgChannelStatusMark connection={status} isAdmin={isAdmin} />
    </ConnectorCard>
  );
}
