/*
 * Lets the user pick a folder from a searchable list. The loaded folders become indented options
 * in `folderOptions`, and `searchFolders` narrows these by the typed text, which is why the
 * select's own filter is off. The chosen folder belongs to the parent; only the search text is
 * state here.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { allFoldersQueryOptions } from "@/client/core/queries/folders";
import { NO_FOLDER } from "@/client/core/queries/meeting-preferences";
import { SearchableSelect } from "@/client/kit/overlays/searchable-select";
import { folderOptions, searchFolders } from "./folder-options";

interface MeetingFolderSelectProps {
  readonly id: string;
  readonly value: string | null;
  /**
   * Gets null for "No folder".
   */
  readonly onChange: (folderId: string | null) => void;
  readonly disabled: boolean;
}

/** Chooses where the notes of a meeting go. */
export function MeetingFolderSelect({ id, value, onChange, disabled }: MeetingFolderSelectProps) {
  const [searchText, setSearchText] = useState("");
  const { data, isPending } = useQuery(allFoldersQueryOptions);
  const options = folderOptions(data?.data ?? []);
  // Null stands in the list as the option `NO_FOLDER`, and is turned back before `onChange`.
  const selectedValue = value ?? NO_FOLDER;
  const found = searchFolders(options, searchText, selectedValue);
  // False while the chosen folder is still loading, if this user can't open it, or when a search
  // finds nothing.
  const isListed = found.options.some((option) => option.value === selectedValue);
  return (
    <div className="w-52 max-w-full">
      <SearchableSelect
        id={id}
        {...found}
        selectedValue={isListed ? selectedValue : ""}
        onSelectedValueChange={(picked) => {
          // Brings the full list back after a choice.
          setSearchText("");
          // Nothing is given when the selected one is picked again.
          if (picked) onChange(picked === NO_FOLDER ? null : picked);
        }}
        inputValue={searchText}
        onInputValueChange={setSearchText}
        shouldFilter={false}
        isLoading={isPending}
        // A colleague may have chosen a folder that isn't there for this user.
        emptyLabel={options.find((option) => option.value === selectedValue)?.label ?? "No folder"}
        noResultsLabel="No folders found"
        searchPlaceholder="Search folders..."
        width="full"
        isDisabled={disabled}
        analyticsId="meeting-settings-folder"
        analyticsCategory="meetings-page"
      />
    </div>
  );
}
