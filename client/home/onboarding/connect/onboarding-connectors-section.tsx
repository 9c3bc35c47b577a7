/*
 * Picks one of three views from the search state: the team's channels, the recommended connectors,
 * or a grid of whatever was found. Fetching stays with the parent; the views here filter the
 * connections through listedConnectors and hand the paging props on. Whether channel tiles are
 * shown and whether GitHub and Linear are left out of the cards go together, so that neither is
 * offered twice in one view.
 */
import type { ReactNode } from "react";
import type { Connection, User } from "@/api/types";
import { ConnectionCard } from "@/client/connections/page/grid/connection-card";
import { CONNECTOR_GRID, ConnectionsGrid } from "@/client/connections/page/grid/connections-grid";
import { gridItemKeys } from "@/client/connections/page/grid/grid-items";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useIsOrgAdmin } from "@/client/core/session/org-admin";
import { CardGrid } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { connectorGridSkeletons } from "@/client/things/connection/cards/connector-card";
import { type ConnectStepSearch, isRecommendedView } from "./connect-step-filters";
import { listedConnectors } from "./listed-connectors";
import { GitHubLinearChannelTiles, TeamChannelTiles } from "./team-channel-tiles";

/** The first recommended connectors stand before the channels, the others after them. */
const CARDS_BEFORE_CHANNELS = 4;

interface OnboardingConnectorsSectionProps {
  readonly search: ConnectStepSearch;
  readonly connections: readonly Connection[];
  readonly usersById: ReadonlyMap<string, User>;
  /**
   * True only until the first answer is there. A later search keeps the previous connections on
   * screen instead.
   */
  readonly isLoading: boolean;
  readonly hasNextPage: boolean;
  readonly isFetchingNextPage: boolean;
  readonly fetchNextPage: () => Promise<unknown>;
  readonly onViewAll: () => void;
}

/** What was asked for: the team's channels, what is recommended, or all connectors. */
export function OnboardingConnectorsSection(props: OnboardingConnectorsSectionProps) {
  const { search, connections, usersById, isLoading, hasNextPage, isFetchingNextPage, fetchNextPage } = props;
  const isAdmin = useIsOrgAdmin();
  // Uses none of the connections, which may still be those of the view before: the parent asks for
  // nothing while this filter is chosen.
  if (search.filter === "channels") return <TeamChannels />;
  // Words typed on the recommended tab, such as { text: "git", filter: "recommended" }, do not
  // count as this view and go on to the grid below.
  if (isRecommendedView(search)) return <RecommendedConnectors {...props} />;
  // No tiles stand here, so GitHub and Linear stay in as cards, while Slack is still left out
  // unless it is recommended. Categories are passed on only with the connectors filter, as
  // connectorsQuery sends them only then; otherwise the grid would be told of a filter that was
  // not applied.
  return (
    <div className="mt-6">
      {isAdmin && search.filter === "connectors" && (
        <GroupHeading title="Your connectors">
          Just for you. Korvel uses these when you ask it to read or change something - calendars, docs, mail,
          issues.
        </GroupHeading>
      )}
      <ConnectionsGrid
        connections={listedConnectors(connections, { hasChannelTiles: false })}
        cardOpens="dialog"
        isLoading={isLoading}
        query={search.text}
        activeFilter="all"
        activeCategories={search.filter === "connectors" ? search.categories : undefined}
        usersById={usersById}
        hasNextPage={hasNextPage}
        isFetchingNextPage={isFetchingNextPage}
        fetchNextPage={fetchNextPage}
        emptyState={
          <p role="status" className="py-12 text-center text-secondary-foreground text-sm">
            {search.text ? "No connections match your search." : "No connectors here."}
          </p>
        }
      />
    </div>
  );
}

/**
 * The flag read here only chooses the sentence. TeamChannelTiles gets no props from here.
 */
function TeamChannels() {
  const { features } = useFeaturesConfig();
  return (
    <div className="mt-6">
      <GroupHeading title="Team channels">
        Shared with your whole org. @mention Korvel in{" "}
        {features.connect_discord ? "GitHub, Linear, Discord, or email" : "GitHub, Linear, or email"} to put
        it to work.
      </GroupHeading>
      <TeamChannelTiles />
    </div>
  );
}

/**
 * Mixes personal connectors and, for admins, the organisation's channel tiles in one grid.
 */
function RecommendedConnectors({
  connections,
  usersById,
  isLoading,
  hasNextPage,
  isFetchingNextPage,
  fetchNextPage,
  onViewAll,
}: OnboardingConnectorsSectionProps) {
  // Only admins can install something for the whole organisation. Others connect accounts of their own there.
  const hasChannelTiles = useIsOrgAdmin();
  if (isLoading) {
    return (
      <CardGrid {...CONNECTOR_GRID} aria-busy className="mt-6 gap-2">
        {connectorGridSkeletons}
      </CardGrid>
    );
  }
  // The same flag drives the filter here and the tiles below. If the two differed, GitHub and
  // Linear would appear twice or not at all.
  const listed = listedConnectors(connections, { hasChannelTiles });
  // Made from the filtered list, because the cards take their keys by position in it.
  const keys = gridItemKeys(listed);
  const cards = listed.map((connection, index) => (
    <ConnectionCard key={keys[index]} connection={connection} opens="dialog" usersById={usersById} />
  ));
  // With six cards, four come first, then an admin's tiles, then the other two. With three, the
  // second slice is empty and the tiles stand last. For members the two slices simply join up in
  // their old order.
  return (
    <div className="mt-6">
      <CardGrid {...CONNECTOR_GRID}>
        {cards.slice(0, CARDS_BEFORE_CHANNELS)}
        {hasChannelTiles && <GitHubLinearChannelTiles />}
        {cards.slice(CARDS_BEFORE_CHANNELS)}
      </CardGrid>
      <InfiniteListLoader
        hasNextPage={hasNextPage}
        isFetchingNextPage={isFetchingNextPage}
        fetchNextPage={fetchNextPage}
        loadingText="Loading more connectors..."
      />
      <div className="mt-4 flex justify-center">
        <Button
          variant="ghost"
          size="sm"
          onClick={onViewAll}
          analyticsId="onboarding-connections-view-all"
          analyticsCategory="onboarding"
        >
          View all connectors
        </Button>
      </div>
    </div>
  );
}

interface GroupHeadingProps {
  readonly title: string;
  readonly children: ReactNode;
}

/**
 * The children are put inside a paragraph, so they must be text or inline elements.
 */
function GroupHeading({ title, children }: GroupHeadingProps) {
  return (
    <div className="mb-3 text-sm">
      <h2 className="font-medium">{title}</h2>
      <p className="text-secondary-foreground">{children}</p>
    </div>
  );
}
