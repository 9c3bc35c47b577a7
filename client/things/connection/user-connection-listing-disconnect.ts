/*
 * Removes a user's account at the service and then brings the cached lists in line. The deletion
 * goes first; only when it succeeds are entries rewritten in place, lists invalidated and, for a
 * calendar, the stored events dropped. One recursive function rewrites both plain and paged lists.
 */
import type { QueryClient } from "@tanstack/react-query";
import type { Connection } from "@/api/types";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { setStorageItem } from "@/client/core/storage/page-storage";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { isCalendarConnection } from "./connection";
import { connectionListingQueries, ownedSharesQueries } from "./connection-listing-queries";
import { deleteAtService } from "./delete-at-service";

/** Disconnects the user's account and says how that went. It never rejects. */
export async function disconnectUserListing(connection: Connection, queryClient: QueryClient): Promise<void> {
  if (!connection.disconnect_url) return;
  try {
    await deleteAtService(connection.disconnect_url);
  } catch (error) {
    reportException(error);
    const system = connection.data?.type ?? "unknown";
    showErrorToast(`Failed to disconnect the ${system} integration. Please try again.`);
    return;
  }
  showSuccessToast(`${connection.name} disconnected`);
  // Entries show as disconnected at once, before the refetch below answers. A query without data
  // yields undefined here, which leaves it untouched.
  queryClient.setQueriesData<Listing>(
    connectionListingQueries,
    (listing) => listing && withoutAccount(listing, connection),
  );
  void queryClient.invalidateQueries(connectionListingQueries);
  void queryClient.invalidateQueries(ownedSharesQueries);
  if (isCalendarConnection(connection)) {
    setStorageItem({ key: "calendar-events", value: null });
    // Resetting drops the cached events, whereas invalidating would keep showing them until new
    // ones arrive.
    void queryClient.resetQueries({ queryKey: apiQueryKey("get", "/calendar/events") });
  }
}

/** A list of connections, whole or read page by page. */
interface Listing {
  readonly data?: readonly Connection[];
  readonly pages?: readonly Listing[];
}

/**
 * Builds copies, since cached data must not be changed in place. Keys are added only where they
 * were present, so each listing keeps its shape.
 */
function withoutAccount(listing: Listing, connection: Connection): Listing {
  const { data, pages } = listing;
  return {
    ...listing,
    ...(pages && { pages: pages.map((page) => withoutAccount(page, connection)) }),
    ...(data && { data: data.map((entry) => (isSame(entry, connection) ? disconnected(entry) : entry)) }),
  };
}

function isSame(entry: Connection, { id, known_listing_id }: Connection): boolean {
  // Without an id the listing's key decides. The Boolean keeps two entries that both lack a key
  // from counting as the same.
  return id ? entry.id === id : Boolean(known_listing_id) && entry.known_listing_id === known_listing_id;
}

function disconnected(connection: Connection): Connection {
  return {
    ...connection,
    connected: false,
    connected_at: null,
    connected_account_label: null,
    should_reauthorize: false,
    reauthorize_description: null,
  };
}
