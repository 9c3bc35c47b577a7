import type { CanvasListQuery, SavedCanvasListView } from "@/api/types";
import type { BuiltInCanvasListView, CanvasListView } from "@/client/library/views/use-canvas-list-view";

export const builtInCanvasListViews = [
  { id: "my", label: "My canvases" },
  { id: "all", label: "All canvases" },
] as const satisfies readonly { id: BuiltInCanvasListView; label: string }[];

interface BaseItem {
  readonly key: string;
  readonly label: string;
  readonly isActive: boolean;
}

/** One view of the bar. */
export type CanvasListViewItem = BaseItem &
  (
    | { readonly kind: "built_in"; readonly id: BuiltInCanvasListView; readonly disabled: boolean }
    | {
        readonly kind: "saved";
        readonly savedView: SavedCanvasListView;
        /** What the list shows now, where it differs from this view, which is open. */
        readonly changedQuery: CanvasListQuery | undefined;
      }
  );

interface ShownViews extends Pick<CanvasListView, "builtIn" | "currentQuery" | "isDirty"> {
  readonly savedViews: readonly SavedCanvasListView[];
  /** Of the saved view that the address names. */
  readonly activeId: string | undefined;
  readonly isSignedIn: boolean;
}

/** The built-in views, then the saved ones in their order. */
export function canvasListViewItems({
  savedViews,
  activeId,
  builtIn,
  currentQuery,
  isDirty,
  isSignedIn,
}: ShownViews): CanvasListViewItem[] {
  return [
    ...builtInCanvasListViews.map(({ id, label }) => ({
      kind: "built_in" as const,
      key: `built-in-${id}`,
      id,
      label,
      isActive: !activeId && id === builtIn,
      disabled: id === "my" && !isSignedIn,
    })),
    ...savedViews.map((savedView) => {
      const isActive = savedView.id === activeId;
      return {
        kind: "saved" as const,
        key: savedView.id,
        label: savedView.name,
        isActive,
        savedView,
        changedQuery: isActive && isDirty ? currentQuery : undefined,
      };
    }),
  ];
}
