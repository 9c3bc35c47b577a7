import type { ReactNode } from "react";
import { useMediaQuery } from "@/client/core/ui/use-media-query";
import { ResizableSidebar } from "@/client/kit/panels/resizable-sidebar";

/** With the sidebar open two cards still fit beside the pane. */
const WIDE_MIN_PX = 1100;
const DEFAULT_PANE_PX = 368;
const MAX_PANE_PX = 480;

/** Whether the window has room for what happens in the wiki beside its pages. */
export function useHasWikiPane(): boolean {
  return useMediaQuery(`(min-width: ${WIDE_MIN_PX}px)`);
}

interface WikiPaneProps {
  readonly isHidden?: boolean;
  readonly children: ReactNode;
}

/** The column at the right of a wiki's first page. */
export function WikiPane({ isHidden = false, children }: WikiPaneProps) {
  return (
    <ResizableSidebar
      side="left"
      resizeHandleVariant="gradient"
      storageKey="wiki-activity-pane-width"
      defaultWidth={DEFAULT_PANE_PX}
      maxWidth={MAX_PANE_PX}
      collapsed={isHidden}
      // Its column is as wide as it wants to be, up to the width that was chosen.
      className="col-start-2 row-start-1 min-h-0 w-screen"
    >
      <div className="flex h-full min-h-0 flex-col gap-8 border-border border-l px-4.5 pt-5">{children}</div>
    </ResizableSidebar>
  );
}
