/** Which of all folders the page lists. */
export const FOLDER_LIST_VIEWS = [
  { value: "all", label: "All folders" },
  { value: "created", label: "Created by me" },
  { value: "organization", label: "Shared with org" },
  { value: "private", label: "Private" },
] as const;

export type FolderListView = (typeof FOLDER_LIST_VIEWS)[number]["value"];

export interface FoldersSearch {
  /** Missing for all folders. */
  readonly view?: Exclude<FolderListView, "all">;
}

/** What an address says of the list; anything else in it is dropped. */
export function readFoldersSearch({ view }: Record<string, unknown>): FoldersSearch {
  return view === "created" || view === "organization" || view === "private" ? { view } : {};
}
