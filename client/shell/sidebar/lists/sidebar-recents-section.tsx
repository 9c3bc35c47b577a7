/*
 * Brings together the stored row count, the pins and the recent canvases. Pinned canvases are
 * taken out, the rest is cut to the count, and the section shows placeholders, an error, a note
 * that there is nothing, or the rows. RecentRows then adds what changes while the user works: the
 * open canvas, the recording and the busy chats.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { useParams } from "@tanstack/react-router";
import { useCanvasesWithLoadingChat } from "@/client/chat/store/canvas-states";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { recentCanvasesQueryOptions } from "@/client/core/queries/canvases";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { AppLink } from "@/client/kit/basics/app-link";
import { SidebarMenuButton, SidebarMenuSkeleton } from "@/client/kit/sidebar/sidebar-menu";
import { SidebarSection } from "@/client/kit/sidebar/sidebar-section";
import { SidebarSectionError } from "@/client/kit/sidebar/sidebar-section-error";
import { SidebarMenuSubItem } from "@/client/kit/sidebar/sidebar-sub-menu";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { pinnedItemsQueryOptions } from "@/client/library/pins/pinned-items";
import { RecentCanvasRow } from "./recent-canvas-row";
import { DEFAULT_RECENTS_COUNT, recentsCount, recentsVisibleCountChoices, shownRecents } from "./recents";
import { RecentsCountMenu } from "./recents-count-menu";

/** Pins may hide some of the recent canvases, so more are asked for than are shown. */
const LIST_SIZE = 2 * Math.max(...recentsVisibleCountChoices);

/** What the user opened last. */
export function SidebarRecentsSection() {
  // A missing flag counts as off.
  const chatsOnly = useFeaturesConfig().features.chat_document_split === true;
  const [storedCount, setCount] = useStorageState({
    key: "recents-visible-count",
    defaultValue: DEFAULT_RECENTS_COUNT,
  });
  // Storage may hold a number that isn't offered: 7 becomes 10, while 15 stays.
  const count = recentsCount(storedCount);
  const pins = useQuery(pinnedItemsQueryOptions);
  // It asks for 40, twice the largest choice, whatever the count, so choosing another count needs
  // no new request. Even with 20 rows chosen, 20 of the 40 may be pinned and the list is still
  // full. "always" refetches on focus even while the data is fresh, and the previous list stays in
  // view should the query key change.
  const recents = useQuery({
    ...recentCanvasesQueryOptions(LIST_SIZE, { chatsOnly }),
    refetchOnWindowFocus: "always",
    placeholderData: keepPreviousData,
  });
  // Undefined means no answer, which is not the same as an empty list: the first leads to the
  // error with its retry, the second to the note that there is nothing yet.
  const answered = recents.data?.data;
  // If the pins failed, nothing is taken out, and pinned canvases turn up here too.
  const shown = shownRecents(answered ?? [], pins.data?.data ?? [], count);
  // Without the pins the list is only longer than it should be.
  const isLoading = !pins.isFetched || recents.isPending;
  // Canvases came back but each of them is pinned, so the section would be empty and is left out.
  // An empty answer and a failed one both get past this line, as they have a message to show.
  if (!isLoading && answered?.length && shown.length === 0) return null;

  // A click on the title leads to all canvases and also opens the section if it was collapsed. It
  // never closes it, unlike the title of the pinned section.
  return (
    <SidebarSection
      // The pins push it down when they come. What comes at once needs no placeholders either.
      className={isLoading ? "animate-appear-late" : undefined}
      icon="IconClock"
      label="Recents"
      storageKey="recents-section-collapsed"
      title={({ setIsOpen }) => (
        <Tooltip side="right" content="View all canvases">
          <SidebarMenuButton
            action="start"
            className="font-medium text-muted-foreground text-xs"
            render={
              <AppLink
                unstyled
                to="/canvases"
                draggable={false}
                analyticsId="sidebar-recents"
                analyticsCategory="sidebar"
              />
            }
            onClick={() => setIsOpen(true)}
          >
            <span>Recents</span>
          </SidebarMenuButton>
        </Tooltip>
      )}
      action={<RecentsCountMenu count={count} onCountChange={setCount} />}
    >
      {isLoading && <LoadingRows count={count} />}
      {!isLoading && !answered && (
        <SidebarMenuSubItem>
          <SidebarSectionError
            message="Couldn't load recents"
            retryLabel="Retry loading recents"
            analyticsId="retry-sidebar-recents"
            analyticsCategory="sidebar-canvas-list"
            onRetry={() => recents.refetch()}
          />
        </SidebarMenuSubItem>
      )}
      {answered?.length === 0 && (
        <SidebarMenuSubItem className="px-2 py-1 text-muted-foreground text-sm">
          {chatsOnly ? "No chats yet" : "No canvases yet"}
        </SidebarMenuSubItem>
      )}
      {!isLoading && <RecentRows canvases={shown} />}
    </SidebarSection>
  );
}

function LoadingRows({ count }: { readonly count: number }) {
  // Array(3) has only empty slots, which map would skip. Spreading its keys gives 0, 1, 2, one for
  // each placeholder.
  const rows = [...Array(count).keys()];
  return rows.map((row) => <SidebarMenuSkeleton key={row} showIcon />);
}

/**
 * The hooks run once for the list instead of in each row, and the rows get plain booleans.
 */
function RecentRows({ canvases }: { readonly canvases: ReturnType<typeof shownRecents> }) {
  const currentCanvasId = useParams({ strict: false, select: ({ canvasId }) => canvasId });
  // Undefined without a recording, which equals no canvas id, so no row shows the badge.
  const recordedCanvasId = useOngoingRecording()?.canvasId;
  const busyCanvases = useCanvasesWithLoadingChat();
  return canvases.map((canvas) => (
    <RecentCanvasRow
      key={canvas.id}
      canvas={canvas}
      isActive={canvas.id === currentCanvasId}
      isRecordingOngoing={canvas.id === recordedCanvasId}
      isAgentProcessing={busyCanvases.has(canvas.id)}
    />
  ));
}
