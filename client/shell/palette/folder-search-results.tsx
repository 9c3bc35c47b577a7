/*
 * Finds folders by name among the complete list, which is loaded once through the shared query and
 * then filtered here. As no request depends on the text, matches follow each key without a delay.
 * Choosing a folder navigates to it and closes the palette.
 */
import { useQuery } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import type { Folder } from "@/api/types";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { usePaletteSearch } from "./palette-search";
import { SearchHeading } from "./search-heading";

interface FolderSearchResultsProps {
  readonly onClose: () => void;
}

export function FolderSearchResults({ onClose }: FolderSearchResultsProps) {
  const { data } = useQuery(allFoldersQueryOptions);
  // While the list is loading, or if it couldn't be loaded, the group is simply absent.
  return data ? <FoundFolders folders={data.data} onClose={onClose} /> : null;
}

interface FoundFoldersProps extends FolderSearchResultsProps {
  readonly folders: readonly Folder[];
}

function FoundFolders({ folders, onClose }: FoundFoldersProps) {
  const navigate = useNavigate();
  const text = usePaletteSearch().trim().toLowerCase();
  // The text may stand anywhere in the name, in either case: " Sign" becomes "sign" and finds
  // "Design". Restricted folders are left out even when their name matches, and an empty text
  // finds nothing, so the opened palette doesn't list every folder. Matches keep the order of the
  // list.
  const found = folders.filter(
    ({ type, name }) => text !== "" && type !== "restricted" && name.toLowerCase().includes(text),
  );
  if (found.length === 0) return null;
  return (
    <CommandGroup heading={<SearchHeading noun={capitalize(entityLabels.folders)} />}>
      {found.map((folder) => (
        <CommandItem
          key={folder.id}
          value={folder.id}
          onSelect={() => {
            void navigate({ to: "/folders/$folderId", params: { folderId: folder.id } });
            onClose();
          }}
        >
          <FolderIcon icon={folder.icon} iconUrl={folder.icon_url} />
          <span className="truncate">{folder.name}</span>
        </CommandItem>
      ))}
    </CommandGroup>
  );
}
