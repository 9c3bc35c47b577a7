/*
 * Lists saved views of the canvas list that match the settled search text. An empty text mounts
 * nothing, so no request goes out; otherwise the inner component asks the server for four views at
 * most and keeps the earlier rows while a new answer is fetched. Choosing a row opens the canvas
 * list with that view's search and closes the palette.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useApiQuery } from "@/client/core/api/queries";
import { CommandGroup, CommandItem, CommandLoading } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { savedViewToSearch } from "@/client/library/views/saved-view-search";
import { useSettledSearch } from "./palette-search";
import { SearchHeading } from "./search-heading";

const RESULTS = 4;

interface SearchResultsProps {
  readonly onClose: () => void;
}

/** The user's views of the list of canvases whose names hold the typed text. */
export function SavedViewSearchResults({ onClose }: SearchResultsProps) {
  const text = useSettledSearch();
  return text === "" ? null : <FoundViews text={text} onClose={onClose} />;
}

function FoundViews({ text, onClose }: SearchResultsProps & { readonly text: string }) {
  const navigate = useNavigate();
  const { data, isFetching, isPlaceholderData } = useApiQuery(
    "get",
    "/users/me/saved-canvas-list-views",
    { params: { query: { query: text, size: RESULTS } } },
    { placeholderData: keepPreviousData },
  );
  // Rows of the previous text may stand in only while a request runs. If fetching halts first, as
  // when it is paused without a connection, they are dropped and the next line hides the group.
  const answer = isPlaceholderData && !isFetching ? undefined : data;
  if (!answer && !isFetching) return null;
  // An empty answer hides the heading too; an undefined one goes on to the loading row.
  if (answer?.data.length === 0) return null;
  return (
    <CommandGroup heading={<SearchHeading noun="Views" />}>
      {!answer && <CommandLoading>Fetching views...</CommandLoading>}
      {answer?.data.map((view) => (
        <CommandItem
          key={view.id}
          // Two views may have one name.
          value={view.id}
          onSelect={() => {
            void navigate({ to: "/canvases", search: savedViewToSearch(view) });
            onClose();
          }}
        >
          <Icon name="IconFlashcards" />
          <span className="min-w-0 flex-1 truncate">{view.name}</span>
          <Icon name="IconArrowRight" />
        </CommandItem>
      ))}
    </CommandGroup>
  );
}
