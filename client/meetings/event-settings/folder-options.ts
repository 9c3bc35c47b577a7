import type { Folder } from "@/api/types";
import { groupByParent } from "@/client/core/queries/folder-tree";
import { NO_FOLDER } from "@/client/core/queries/meeting-preferences";
import type { SearchableSelectOption } from "@/client/kit/overlays/searchable-select-list";

/** "No folder", then the folders that the user may open, each followed by what lies in it. */
export function folderOptions(folders: readonly Folder[]): readonly SearchableSelectOption[] {
  const open = folders.filter(({ type }) => type !== "restricted");
  const byParent = groupByParent(open);
  const ids = new Set(open.map(({ id }) => id));
  const options = new Map<string, SearchableSelectOption>();
  const add = ({ id, name }: Folder, depth: number) => {
    if (options.has(id)) return;
    options.set(id, { value: id, label: depth > 0 ? `${"  ".repeat(depth)}↳ ${name}` : name });
    for (const child of byParent.get(id) ?? []) add(child, depth + 1);
  };
  const isOrphan = ({ parent_id }: Folder) => parent_id && !ids.has(parent_id);
  for (const folder of [...(byParent.get(null) ?? []), ...open.filter(isOrphan)]) add(folder, 0);
  return [{ value: NO_FOLDER, label: "No folder" }, ...options.values()];
}

/** The options with the text in their names. The selected one leads them, whatever its name. */
export function searchFolders(
  options: readonly SearchableSelectOption[],
  searchText: string,
  selected: string,
): readonly SearchableSelectOption[] {
  const wanted = searchText.trim().toLowerCase();
  if (!wanted) return options;
  return [
    ...options.filter(({ value }) => value === selected),
    ...options.filter(({ value, label }) => value !== selected && label.toLowerCase().includes(wanted)),
  ];
}
