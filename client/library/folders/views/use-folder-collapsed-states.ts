import { useStorageState } from "@/client/core/ui/use-storage-state";

export type FolderCollapsedStates = ReturnType<typeof useFolderCollapsedStates>;

const ALL_OPEN: Readonly<Record<string, boolean>> = {};

/** Which folders of the tree hide what lies in them. One for the whole tree: each holder writes all of it. */
export function useFolderCollapsedStates() {
  const [states, setStates] = useStorageState({ key: "folder-collapsed-states", defaultValue: ALL_OPEN });
  const setFolderCollapsed = (id: string, isCollapsed: boolean) =>
    setStates((current) => ({ ...current, [id]: isCollapsed }));
  return {
    isFolderCollapsed: (id: string): boolean => states[id] ?? false,
    setFolderCollapsed,
    toggleFolderCollapsed: (id: string) => setStates((current) => ({ ...current, [id]: !current[id] })),
  };
}
