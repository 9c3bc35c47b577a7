/*
 * Shows both sections as a summary of single lines, or one section alone as a grid of cards once
 * its "view all" is used. Which sections are folded is kept in storage, while the section shown
 * alone is plain state and is forgotten on unmount. The `upload` property is taken out before the
 * rest is spread, so here uploading starts from the header action of Sources.
 */
import { useState } from "react";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import type { LibraryContentProps } from "./library-content";
import { LibrarySection, type LibrarySectionProps } from "./library-section";
import { type LibrarySectionLabel, splitLibraryItems, withCollapsed } from "./library-sections";

/** The library in little space: single lines under headers that open and close. */
export function CompactLibrary({ items, upload: _, headerActions, ...list }: LibraryContentProps) {
  // Holds the labels of closed sections, so with nothing stored both start open.
  const [collapsed, setCollapsed] = useStorageState<readonly LibrarySectionLabel[]>({
    key: "canvas-library-collapsed-sections",
    defaultValue: [],
  });
  // Null means the summary. A label replaces the summary with that section until the back button
  // sets null again.
  const [expanded, setExpanded] = useState<LibrarySectionLabel | null>(null);
  const sections = splitLibraryItems(items, true);
  // Items are split anew on each render, so a section shown alone follows changes to the list. It
  // stays on screen even when its last item goes.
  if (expanded) {
    return (
      <>
        <div className="flex h-10 shrink-0 items-center gap-1 px-2">
          <Button
            variant="ghost"
            size="iconXs"
            aria-label="Back to Library"
            analyticsId="back-to-canvas-library-summary"
            analyticsCategory="canvas-library"
            onClick={() => setExpanded(null)}
          >
            <Icon name="IconChevronLeft" size={14} />
          </Button>
          <h2 className="flex-1 font-medium text-sm">{expanded}</h2>
          {headerActions[expanded]}
        </div>
        <FadeScroll className="@container min-h-0 flex-1 p-2 pt-0">
          <LibrarySection {...list} label={expanded} items={sections[expanded]} layout="grid" hideLabel />
        </FadeScroll>
      </>
    );
  }

  const section = (label: LibrarySectionLabel): LibrarySectionProps => ({
    ...list,
    label,
    items: sections[label],
    layout: "compact",
    headerAction: headerActions[label],
    collapsed: collapsed?.includes(label) ?? false,
    // The updater form works from the latest stored list, so folding both sections in quick
    // succession keeps both changes.
    onCollapsedChange: (isCollapsed) => setCollapsed((known) => withCollapsed(known, label, isCollapsed)),
    onViewAll: () => setExpanded(label),
  });
  return (
    <FadeScroll className="min-h-0 flex-1 p-1.5">
      <LibrarySection {...section("Artifacts")} />
      <LibrarySection
        {...section("Sources")}
        emptyText="No source files"
        className="not-first:-mx-1.5 not-first:mt-1.5 not-first:border-border not-first:border-t not-first:px-1.5 not-first:pt-1.5"
      />
    </FadeScroll>
  );
}
