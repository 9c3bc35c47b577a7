import type { PanelItem } from "@/client/canvas/tabs/panel-item";

const LIBRARY_SECTIONS = ["Artifacts", "Sources"] as const;

/** The labels are also what is remembered of closed sections. */
export type LibrarySectionLabel = (typeof LIBRARY_SECTIONS)[number];

export type LibraryView = "grid" | "list";
export type LibraryLayout = LibraryView | "compact";

export function normalizeLibraryView(stored: unknown): LibraryView {
  return stored === "list" ? "list" : "grid";
}

/**
 * What was made for the canvas, and what was brought in for it. The canvas itself, its transcript and its space are of
 * neither kind: the whole library lists them first, the compact one beside the text leaves them out.
 */
export function splitLibraryItems(
  items: readonly PanelItem[],
  isCompact: boolean,
): Readonly<Record<LibrarySectionLabel, readonly PanelItem[]>> {
  return {
    Artifacts: items.filter(({ provenance }) => provenance === "output" || (!provenance && !isCompact)),
    Sources: items.filter(({ provenance }) => provenance === "source"),
  };
}

export function withCollapsed(
  collapsed: readonly LibrarySectionLabel[] | null,
  label: LibrarySectionLabel,
  isCollapsed: boolean,
): readonly LibrarySectionLabel[] {
  const others = (collapsed ?? []).filter((other) => other !== label);
  return isCollapsed ? [...others, label] : others;
}
