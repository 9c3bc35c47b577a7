/*
 * Lays out both sections on one scrolling page, in a view that the reader picks and that is kept
 * in storage. One view applies to both sections. Only Sources receives `upload`, and
 * `showAllCompactItems` is taken out so that it doesn't reach the sections through the spread.
 */
import { useStorageState } from "@/client/core/ui/use-storage-state";
import type { LibraryContentProps } from "./library-content";
import { LibrarySection } from "./library-section";
import { normalizeLibraryView, splitLibraryItems } from "./library-sections";
import { LibraryViewSwitch } from "./library-view-switch";

/** The library in a tab of its own. */
export function FullLibrary({
  items,
  upload,
  headerActions,
  showAllCompactItems: _,
  ...list
}: LibraryContentProps) {
  // Typed as unknown because storage may hold a value that is no view at all. It has to pass
  // through `normalizeLibraryView` before the switch or a section uses it.
  const [stored, setView] = useStorageState<unknown>({ key: "canvas-library-view", defaultValue: "grid" });
  const view = normalizeLibraryView(stored);
  const { Artifacts, Sources } = splitLibraryItems(items, false);
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <div className="@container mx-auto flex max-w-4xl flex-col gap-6 px-4.5 pt-4 pb-8">
        <header className="flex items-center justify-between">
          <h2 className="font-semibold text-lg">Library</h2>
          <LibraryViewSwitch view={view} onChange={setView} />
        </header>
        <LibrarySection
          {...list}
          label="Artifacts"
          items={Artifacts}
          layout={view}
          headerAction={headerActions.Artifacts}
        />
        <LibrarySection
          {...list}
          label="Sources"
          items={Sources}
          layout={view}
          emptyText="No source files"
          upload={upload}
          headerAction={headerActions.Sources}
        />
      </div>
    </div>
  );
}
