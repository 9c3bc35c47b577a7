import { keepPreviousData } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useApiQuery } from "@/client/core/api/queries";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { CommandGroup, CommandItem, CommandLoading } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { savedViewToSearch } from "@/client/library/views/saved-view-search";
import { FORCE_MOUNT_VALUE } from "./palette-filter";
import { SearchHeading } from "./search-heading";

const SEARCH_DELAY_MS = 250;
const RESULTS = 4;

interface SearchResultsProps {
  readonly search: string;
  readonly onClose: () => void;
}

/** The user's views of the list of canvases whose names hold the typed text. */
export function SavedViewSearchResults({ search, onClose }: SearchResultsProps) {
  const navigate = useNavigate();
  const text = useDebouncedValue(search.trim(), SEARCH_DELAY_MS);
  const { data, isFetching, isPlaceholderData } = useApiQuery(
    "get",
    "/users/me/saved-canvas-list-views",
    { params: { query: { query: text, size: RESULTS } } },
    { enabled: text !== "", placeholderData: keepPreviousData },
  );
  const answer = isPlaceholderData && !isFetching ? undefined : data;
  if (text === "" || search.trim() === "" || (!answer && !isFetching)) return null;
  if (answer?.data.length === 0) return null;
  return (
    <CommandGroup heading={<SearchHeading noun="Views" text={search.trim()} />}>
      {!answer && <CommandLoading>Fetching views...</CommandLoading>}
      {answer?.data.map((view) => (
        <CommandItem
          key={view.id}
          // Two views may have one name.
          value={view.id}
          keywords={[FORCE_MOUNT_VALUE]}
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
