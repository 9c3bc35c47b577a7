/*
 * Carries out a deletion once it is confirmed, reports the outcome in a toast and has the affected
 * lists loaded anew.
 */
import type { QueryClient } from "@tanstack/react-query";
import type { Connection } from "@/api/types";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import {
  connectionListingQueries,
  ownedSharesQueries,
} from "@/client/things/connection/connection-listing-queries";
import { deleteAtService } from "@/client/things/connection/delete-at-service";

/** Deletes the server behind a connection for all who use it, and says how that went. It never rejects. */
export async function deleteMcpServer(
  { name, delete_url }: Pick<Connection, "name" | "delete_url">,
  queryClient: QueryClient,
): Promise<void> {
  // A connection without a delete URL is left alone, with no toast.
  if (!delete_url) return;
  try {
    await deleteAtService(delete_url);
  } catch (error) {
    reportException(error);
    showErrorToast(`Failed to delete ${name}. Please try again.`);
    // Ends here so that a failure shows no success toast and leaves the cached lists as they are.
    return;
  }
  showSuccessToast(`${name} deleted`);
  // Not awaited: the caller goes on while the lists reload.
  void queryClient.invalidateQueries(connectionListingQueries);
  void queryClient.invalidateQueries(ownedSharesQueries);
}
