/*
 * Asks the service for canvases that match the palette's text and lists the first few, with a last
 * row that leads to the full list. The typed text passes through a delay before it reaches the
 * query, and rows of the previous text stay in place while the next answer is fetched. Choosing a
 * row navigates and then closes the palette.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import type { Canvas } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { formatShortDate } from "@/client/core/format/format-dates";
import { entityLabels } from "@/client/core/format/nouns";
import { userDisplayName } from "@/client/core/format/people";
import { capitalize } from "@/client/core/format/words";
import { CommandGroup, CommandItem, CommandLoading, useAwaitedResults } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { buildCanvasListRequest } from "@/client/library/canvases/search/canvas-list-search";
import { getCanvasIcon } from "@/client/library/icons/canvas-icon";
import { usePaletteSearch, useSettledSearch } from "./palette-search";
import { SearchHeading } from "./search-heading";

const RESULTS = 4;

interface SearchResultsProps {
  readonly onClose: () => void;
}

/** Canvases that the service finds for the typed text. */
export function CanvasSearchResults({ onClose }: SearchResultsProps) {
  const text = useSettledSearch();
  // True from the first changed key until the delayed text catches up, a time in which no request
  // for the new text has begun. FoundCanvases reports the request itself in the same way.
  useAwaitedResults(usePaletteSearch().trim() !== text);
  // Clearing the text unmounts FoundCanvases, so the next search starts with no previous rows to
  // keep.
  return text === "" ? null : <FoundCanvases text={text} onClose={onClose} />;
}

function FoundCanvases({ text, onClose }: SearchResultsProps & { readonly text: string }) {
  const navigate = useNavigate();
  const { data, isFetching, isPlaceholderData, isError, refetch } = useApiQuery(
    "get",
    "/canvas/",
    { params: { query: { ...buildCanvasListRequest({ query: text }, undefined), size: RESULTS } } },
    { placeholderData: keepPreviousData },
  );
  useAwaitedResults(isFetching);
  // Rows of an older text count only while a request for the new one runs. If the query is paused
  // instead, as it is without a network, they are dropped, and the next check draws nothing.
  const answer = isPlaceholderData && !isFetching ? undefined : data;
  if (!answer && !isFetching && !isError) return null;
  // This holds for a kept answer too: after a text that found nothing, the group stays hidden
  // while the next text is fetched, without a loading row.
  if (answer?.data.length === 0) return null;

  // An answer that is absent here means either a running first request or a failed one, which
  // offers the retry row. The row for all matches waits until the answer belongs to the current
  // text, since an older answer can't tell whether this text has more pages.
  return (
    <CommandGroup heading={<SearchHeading noun={capitalize(entityLabels.canvases)} />}>
      {!answer && isFetching && <CommandLoading>Fetching canvases…</CommandLoading>}
      {!answer && !isFetching && (
        <CommandItem value="Search again" onSelect={() => void refetch()}>
          <Icon name="IconArrowRotateClockwise" />
          Canvases can't be searched. Try again
        </CommandItem>
      )}
      {answer?.data.map((canvas) => (
        <CommandItem
          key={canvas.id}
          value={canvas.id}
          onSelect={() => {
            void navigate({ to: "/m/$canvasId", params: { canvasId: canvas.id } });
            onClose();
          }}
        >
          {getCanvasIcon(canvas, "sm").icon}
          <span className="min-w-0 flex-1 truncate">{canvas.title || "Untitled canvas"}</span>
          <Origin canvas={canvas} />
        </CommandItem>
      ))}
      {!isPlaceholderData && answer?.page_info.has_next_page && (
        <CommandItem
          value="Load more"
          onSelect={() => {
            void navigate({ to: "/canvases", search: { query: text, view: "all" } });
            onClose();
          }}
        >
          <span className="flex-1 truncate">
            Show all canvases matching <b className="font-semibold">"{text}"</b>
          </span>
          <Icon name="IconArrowRight" />
        </CommandItem>
      )}
    </CommandGroup>
  );
}

/** Who made a canvas, and when. */
function Origin({ canvas: { creator, created_at } }: { readonly canvas: Canvas }) {
  // A missing creator and an empty display name both end as "Unknown". The full name goes to the
  // tooltip and to screen readers, while sighted users see the first name where there is one.
  const name = (creator && userDisplayName(creator)) || "Unknown";
  return (
    <span className="flex shrink-0 items-center gap-1.5 text-muted-foreground text-xs">
      <UserAvatar
        size="sm"
        alt=""
        src={creator?.profile_picture_url}
        fullName={name}
        fallbackColorKey={creator?.id}
      />
      <span className="sr-only">Created by {name}</span>
      <span aria-hidden title={name} className="max-w-32 truncate">
        {creator?.first_name ?? name}
      </span>
      {created_at && <span>· {formatShortDate(created_at)}</span>}
    </span>
  );
}
