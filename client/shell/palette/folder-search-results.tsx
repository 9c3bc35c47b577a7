import { useQuery } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { entityLabels } from "@/client/core/format/nouns";
import { capitalize } from "@/client/core/format/words";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { FORCE_MOUNT_VALUE } from "./palette-filter";
import { SearchHeading } from "./search-heading";

interface SearchResultsProps {
  readonly search: string;
  readonly onClose: () => void;
}

export function FolderSearchResults({ search, onClose }: SearchResultsProps) {
  const navigate = useNavigate();
  const { data } = useQuery(allFoldersQueryOptions);
  const text = search.trim().toLowerCase();
  const found = (data?.data ?? []).filter(
    ({ type, name }) => text !== "" && type !== "restricted" && name.toLowerCase().includes(text),
  );
  if (found.length === 0) return null;
  return (
    <CommandGroup heading={<SearchHeading noun={capitalize(entityLabels.folders)} text={search.trim()} />}>
      {found.map((folder) => (
        <CommandItem
          key={folder.id}
          value={folder.id}
          keywords={[FORCE_MOUNT_VALUE]}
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
