/*
 * Reads the list of data exports page by page and starts or deletes single ones. Both changes end
 * in the same step, which marks the cached list as stale so that it is fetched anew. The list also
 * polls by itself while an export is in progress, so a started export's status moves on without
 * the person doing anything.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useApiInfiniteQuery, useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { isDataExportInProgress } from "./data-export-status";

export const dataExportPollInterval = 5000;

const PAGE_SIZE = 50;

/** The organisation's exports. They are read again and again as long as one of them is being written. */
export function useDataExports() {
  const list = useApiInfiniteQuery(
    "get",
    "/data/exports",
    { params: { query: { size: PAGE_SIZE } } },
    {
      // Decided anew from the latest data: one unfinished export on any loaded page keeps the
      // polling going, and `false` ends it.
      refetchInterval: ({ state }) =>
        state.data?.pages.some(({ data }) => data.some(isDataExportInProgress))
          ? dataExportPollInterval
          : false,
    },
  );
  // `exports` is undefined until the first page is there, which tells loading from an empty list.
  return { ...list, exports: list.data?.pages.flatMap(({ data }) => data) };
}

export function useCreateDataExport() {
  const readAgain = useReadDataExportsAgain();
  const creation = useApiMutation("post", "/data/exports", {
    onSuccess: async () => {
      // Awaited so that the list has been read again before the toast speaks of success.
      await readAgain();
      showSuccessToast("Export started");
    },
    onError: (error) => void showErrorToast(error, "Failed to start export"),
  });
  return {
    isCreating: creation.isPending,
    createUsageExport: () => creation.mutate({ body: { type: "user_usage_summary_v1", format: "csv" } }),
  };
}

export function useDeleteDataExport({ onAnswered }: { readonly onAnswered: () => void }) {
  const readAgain = useReadDataExportsAgain();
  const deletion = useApiMutation("delete", "/data/exports/{data_export_id}", {
    onSuccess: async () => {
      await readAgain();
      showSuccessToast("Export deleted");
    },
    onError: (error) => {
      void showErrorToast(error, "Failed to delete export");
      // Another admin may have deleted it.
      return readAgain();
    },
    onSettled: onAnswered,
  });
  return {
    isDeleting: deletion.isPending,
    deleteExport: (id: string) => deletion.mutate({ params: { path: { data_export_id: id } } }),
  };
}

/**
 * React Query matches keys by prefix, so no page size is named here.
 */
function useReadDataExportsAgain() {
  const queryClient = useQueryClient();
  return () => queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/data/exports") });
}
