/*
 * Connects the folder chip to folder_id in the address and draws the folder tree as an indented
 * list with one choice. Inside the code "all" stands for no folder; in the address that is written
 * as a missing value. The chip and the choices use the same folder query, so they share one cache
 * entry, but each asks for it at a different time.
 */
import { useQuery } from "@tanstack/react-query";
import { entityLabels } from "@/client/core/format/nouns";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandList,
  CommandSeparator,
} from "@/client/kit/commands/command";
import { FilterChoice } from "@/client/kit/filters/filter-popover";
import { Icon } from "@/client/kit/icons/icon";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { flattenFolderTree } from "@/client/library/folders/model/flatten-folder-tree";
import { FolderIcon } from "@/client/library/icons/folder-icon";
import { CanvasFilterPopover, type CanvasFilterProps, canvasFilterId } from "./canvas-filter";

const ID = canvasFilterId("folder");
/**
 * Added per level of nesting: a folder at depth 2 starts 32 pixels in.
 */
const INDENT_PX = 16;

/** Narrows the list to what lies in one folder. */
export function CanvasFolderFilter(props: CanvasFilterProps) {
  const { search, changeSearch } = useCanvasListSearch();
  // A missing folder_id and an explicit "all" end up the same here, as they do in
  // activeCanvasFilters.
  const { folder_id: chosen = "all" } = search;
  const isActive = chosen !== "all";
  // The closed chip needs the folders only to name the chosen one, so an inactive filter doesn't
  // fetch them until its choices open.
  const { data } = useQuery({ ...allFoldersQueryOptions, enabled: isActive });
  // Undefined while the folders load or when the id isn't among them. The chip then reads "Folder"
  // and can still be cleared.
  const folder = data?.data.find(({ id }) => id === chosen);
  // Turns "all" back into undefined, which takes the filter out of the search.
  const choose = (id: string) => changeSearch({ folder_id: id === "all" ? undefined : id });
  return (
    <CanvasFilterPopover
      {...props}
      kind="folder"
      isActive={isActive}
      value={isActive ? folder?.name || "Folder" : undefined}
      onClear={() => choose("all")}
    >
      {(close) => (
        <FolderChoices
          chosen={chosen}
          onChoose={(id) => {
            // One folder is all that can be chosen, so any choice, "all" included, also closes the
            // popover.
            choose(id);
            close();
          }}
        />
      )}
    </CanvasFilterPopover>
  );
}

interface FolderChoicesProps {
  /**
   * A folder's id or "all", and so never undefined.
   */
  readonly chosen: string;
  readonly onChoose: (id: string) => void;
}

/**
 * Mounted only while the popover is open, so its unconditional query starts with the first
 * opening.
 */
function FolderChoices({ chosen, onChoose }: FolderChoicesProps) {
  const { data } = useQuery(allFoldersQueryOptions);
  // Makes one row per folder in a flat list, with _depth for the indent. Before the data arrives
  // the list is empty, and just the "all" choice is drawn, without the separator.
  const folders = flattenFolderTree(data?.data ?? []);
  return (
    <Command label="Folders" defaultValue={chosen}>
      <CommandList>
        <CommandEmpty>No {entityLabels.folders} found</CommandEmpty>
        <CommandGroup>
          <FilterChoice
            kind="one"
            value="all"
            isSelected={chosen === "all"}
            onToggle={() => onChoose("all")}
            analyticsId={`${ID}-all`}
          >
            <Icon name="IconFiles" />
            All {entityLabels.folders}
          </FilterChoice>
        </CommandGroup>
        {folders.length > 0 && (
          <>
            <CommandSeparator />
            <CommandGroup>
              {folders.map(({ id, name, icon, icon_url, _depth }) => (
                <FilterChoice
                  key={id}
                  kind="one"
                  value={id}
                  isSelected={chosen === id}
                  onToggle={() => onChoose(id)}
                  analyticsId={`${ID}-folder`}
                >
                  <span
                    className="flex min-w-0 items-center gap-2"
                    style={{ paddingLeft: _depth * INDENT_PX }}
                  >
                    <FolderIcon icon={icon} iconUrl={icon_url} />
                    <span className="truncate">{name}</span>
                  </span>
                </FilterChoice>
              ))}
            </CommandGroup>
          </>
        )}
      </CommandList>
    </Command>
  );
}
