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

interface FoundFolders {
  readonly options: readonly SearchableSelectOption[];
  /** The selected one where it stands there only to be seen: Enter chooses what was searched for. */
  readonly disabledOptionValues: readonly string[];
}

/** The options with the text in their names. The selected one leads them, whatever its name. */
export function searchFolders(
  options: readonly SearchableSelectOption[],
  searchText: string,
  selectedValue: string,
): FoundFolders {
  const wanted = searchText.trim().toLowerCase();
  const found = options.filter(({ label }) => label.toLowerCase().includes(wanted));
  if (!wanted || found.length === 0) return { options: found, disabledOptionValues: [] };
  const selected = options.filter(({ value }) => value === selectedValue);
  return {
    options: [...new Set([...selected, ...found])],
    disabledOptionValues: selected.filter((option) => !found.includes(option)).map(({ value }) => value),
  };
}
