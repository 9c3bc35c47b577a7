/*
 * Draws two lists one above the other: the connections a user shares and those shared with them.
 * The feature flag is checked in an outer component, so that no request is made while sharing is
 * off. Owned shares come in one request and are searched here by groupShares, whereas received
 * connections are searched by the server and arrive in pages. Owned groups are matched to the
 * user's personal connections, which gives their rows a dialog to open.
 */
import { keepPreviousData } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { type CardOpens, ConnectionCard } from "@/client/connections/page/grid/connection-card";
import { CONNECTOR_GRID } from "@/client/connections/page/grid/connections-grid";
import { useApiInfiniteQuery, useApiQuery } from "@/client/core/api/queries";
import { useUserFeatures } from "@/client/core/features/features-store";
import { CardGrid } from "@/client/kit/basics/card";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { connectFlow } from "@/client/things/connection/integration-utils";
import { usePersonalConnections } from "@/client/things/connection/use-connection-lists";
import { SettingsSectionTitle } from "@/client/things/setting/layout/settings-section";
import { OwnedShareGroupRow } from "./owned-share-group-row";
import { groupShares, type ShareGroup } from "./share-groups";
import { SharedListEmptyCard } from "./shared-list-empty-card";

/**
 * Sent as the size of each page of received connections; further ones come through the loader
 * below the list.
 */
const PAGE_SIZE = 100;

interface SharedConnectionsSectionsProps {
  readonly query: string | undefined;
  readonly cardOpens: CardOpens;
}

/** What the user shares and what others share with them, where sharing is switched on. */
export function SharedConnectionsSections(props: SharedConnectionsSectionsProps) {
  // Sections calls its hooks without condition, so the choice has to be made before it is mounted.
  return useUserFeatures()?.connection_sharing ? <Sections {...props} /> : null;
}

function Sections({ query = "", cardOpens }: SharedConnectionsSectionsProps) {
  const owned = useApiQuery("get", "/connection_shares/owned");
  // The search text is part of the request, so a changed text is a new query. keepPreviousData
  // shows the former results meanwhile; without it the query would be pending again and both
  // sections would vanish at each change.
  const received = useApiInfiniteQuery(
    "get",
    "/connections",
    { params: { query: { flow: connectFlow, shared: true, first: PAGE_SIZE, query: query || undefined } } },
    { placeholderData: keepPreviousData },
  );
  // Waits for both lists, so that neither section appears first and is then pushed about by the
  // other.
  if (owned.isPending || received.isPending) return null;
  const isSearched = query.trim() !== "";
  // Joins the pages loaded so far into one list, in the order they were fetched.
  const connections = received.data?.pages.flatMap(({ data }) => data) ?? [];
  return (
    <>
      <SharedSection
        title="Shared by you"
        description="People you share with must add a connection before they can use it."
      >
        <OwnedShares groups={groupShares(owned.data?.data ?? [], query)} isSearched={isSearched} />
      </SharedSection>
      <SharedSection
        title="Shared with you"
        description="Add a connection to use it with the owner's credentials, within the access they set."
      >
        {connections.length === 0 ? (
          <SharedListEmptyCard
            icon="IconArrowInbox"
            title={isSearched ? "No shared connections match your search" : "Nothing is shared with you yet"}
            description="When someone in your organization shares a connection with you, it shows up here for you to add."
          />
        ) : (
          <CardGrid {...CONNECTOR_GRID}>
            {connections.map((connection) => (
              <ConnectionCard key={connection.id} connection={connection} opens={cardOpens} />
            ))}
          </CardGrid>
        )}
        <InfiniteListLoader
          hasNextPage={received.hasNextPage}
          isFetchingNextPage={received.isFetchingNextPage}
          fetchNextPage={received.fetchNextPage}
          loadingText="Loading more shared connections..."
        />
      </SharedSection>
    </>
  );
}

interface OwnedSharesProps {
  readonly groups: readonly ShareGroup[];
  /**
   * Changes only the wording of the empty card; the groups have already been filtered.
   */
  readonly isSearched: boolean;
}

function OwnedShares({ groups, isSearched }: OwnedSharesProps) {
  // Called before the return for an empty list, since hooks must run in the same order at each
  // render.
  const { personalConnections } = usePersonalConnections();
  if (groups.length === 0) {
    return (
      <SharedListEmptyCard
        icon="IconPeopleGroup2"
        title={isSearched ? "None of your shares match your search" : "You haven't shared any connections"}
        description="Open one of your connected connectors and choose Share to let others in your organization use it."
      />
    );
  }
  return (
    <CardGrid {...CONNECTOR_GRID}>
      {groups.map((shares) => {
        // The first share stands for its group, as all in it have the same connection_id. That
        // also makes the id unique among the rows and fit to be their key.
        const id = shares[0].connection_id;
        // May find nothing, for instance before the connection is in that list. The row then still
        // tells about the shares, but has no button and no dialog.
        const connection = personalConnections.find((own) => own.id === id);
        return <OwnedShareGroupRow key={id} shares={shares} connection={connection} />;
      })}
    </CardGrid>
  );
}

interface SharedSectionProps {
  readonly title: string;
  readonly description: string;
  readonly children: ReactNode;
}

/**
 * The title serves twice: as the visible heading and as the name under which assistive technology
 * lists the region.
 */
function SharedSection({ title, description, children }: SharedSectionProps) {
  return (
    <section aria-label={title} className="mt-4 flex w-full flex-col gap-4">
      <SettingsSectionTitle title={title} description={description} />
      {children}
    </section>
  );
}
