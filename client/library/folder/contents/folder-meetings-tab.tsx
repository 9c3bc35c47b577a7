import { keepPreviousData } from "@tanstack/react-query";
import { DateTime } from "luxon";
import type { RefObject } from "react";
import { useApiInfiniteQuery } from "@/client/core/api/queries";
import { entityLabels } from "@/client/core/format/nouns";
import { useToday } from "@/client/core/ui/use-today";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { EmptyState } from "@/client/kit/feedback/empty-state";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { InfiniteListLoader } from "@/client/kit/lists/infinite-list-loader";
import { type FolderPageSearch, folderMeetingsRequest } from "@/client/library/folder/folder-search";
import { useFolderSearch } from "@/client/library/folder/use-folder-search";
import { listedCanvases } from "@/client/library/table/listed-canvases";
import { FolderMeetingRow } from "./folder-meeting-row";
import { meetingDays } from "./meeting-times";
import { TabLoadingBar } from "./tab-loading-bar";

interface FolderMeetingsTabProps {
  readonly folderId: string;
  readonly scrollRootRef: RefObject<HTMLElement | null>;
}

/** The notes of meetings in a folder, by days. */
export function FolderMeetingsTab({ folderId, scrollRootRef }: FolderMeetingsTabProps) {
  const { search } = useFolderSearch();
  const today = useToday();
  const list = useApiInfiniteQuery(
    "get",
    "/canvas/",
    { params: { query: folderMeetingsRequest(folderId, search) } },
    { placeholderData: keepPreviousData },
  );
  const canvases = listedCanvases(list.data?.pages);
  if (canvases.length === 0) {
    if (list.isError) {
      return (
        <ErrorState
          error={list.error}
          title="Failed to load meetings"
          onRetry={() => void list.refetch()}
          isRetrying={list.isFetching}
          analyticsCategory="folder-meetings-error-state"
          className="flex-1"
        />
      );
    }
    if (list.isFetching) {
      return (
        <div className="flex flex-1 items-center justify-center transition-opacity delay-300 starting:opacity-0">
          <Spinner />
        </div>
      );
    }
    return <EmptyState icon="IconCalendar2" title={emptyTitle(search)} className="min-h-60" />;
  }
  return (
    <>
      <TabLoadingBar isLoading={list.isPlaceholderData} />
      <div className="flex flex-col gap-4">
        {meetingDays(canvases, DateTime.fromJSDate(today)).map(({ label, meetings }) => (
          <section key={label} aria-label={label}>
            <SectionHeader title={label} />
            {meetings.map((canvas) => (
              <FolderMeetingRow key={canvas.id} canvas={canvas} />
            ))}
          </section>
        ))}
        <InfiniteListLoader
          hasNextPage={list.hasNextPage}
          isFetchingNextPage={list.isFetchingNextPage}
          fetchNextPage={list.fetchNextPage}
          loadingText="Loading more meetings..."
          scrollRootRef={scrollRootRef}
        />
      </div>
    </>
  );
}

function emptyTitle({ query, created_at_from, created_at_to }: FolderPageSearch): string {
  return query || created_at_from || created_at_to
    ? "No meetings match your filters"
    : `No meetings in this ${entityLabels.folder} yet`;
}
