/*
 * Puts the panel together from the page's context and its items: a resizable frame, a provider
 * that tells the parts which tab is active, a bar, the content and, where there is room, the
 * library dock. With chats, a wide window gets the strip of tabs and a narrow one a bar for the
 * active item. Changes go out through view, layout and dock, so nothing is kept here.
 */
import { LibraryDock } from "@/client/canvas/library/library-dock";
import { PanelTabStateProvider } from "@/client/canvas/tabs/panel-tab-state";
import { PanelNavigationBar } from "@/client/canvas/top-bar/panel-navigation-bar";
import { useCanvasPage } from "./canvas-page-context";
import { CanvasPanelContent } from "./canvas-panel-content";
import { CanvasPanelStrip } from "./canvas-panel-strip";
import { CanvasSidePanel } from "./canvas-side-panel";
import { usePanelItems } from "./panel-items-provider";

interface PagePanelProps {
  /** Whether the text takes the focus as soon as it is there. */
  readonly autoFocus: boolean;
}

/** The side of the page with the text and all that belongs to it. */
export function PagePanel({ autoFocus }: PagePanelProps) {
  const { canvas, hasChats, view, layout, activePanelTab, openHistory } = useCanvasPage();
  // Throws outside PanelItemsProvider, so the panel must be rendered below it. Of the dock's two
  // flags, isDockable decides whether it is rendered and isDocked whether it is open, so a lack of
  // room doesn't by itself forget that somebody left it open.
  const { tabs, library, dock } = usePanelItems();
  const { mode, isNarrow } = layout;
  // Undefined when no open tab has the active id. The narrow window's bar is then left out, as it
  // is on the library's tab, where its way back would lead.
  const activeItem = tabs.find(({ id }) => id === activePanelTab);
  return (
    <CanvasSidePanel
      activePanelTab={activePanelTab}
      mode={mode}
      layoutWidth={layout.layoutWidth}
      widthPreference={layout.widthPreference}
      onClose={view.closePanel}
      onWidthPreferenceChange={layout.setWidthPreference}
    >
      <PanelTabStateProvider activePanelTab={activePanelTab} onClosePanelTab={view.closePanelTab}>
        {hasChats && !isNarrow && <CanvasPanelStrip />}
        {hasChats && isNarrow && activeItem && activePanelTab !== "library" && (
          <PanelNavigationBar
            canvas={canvas}
            activePanelTab={activePanelTab}
            activeLibraryItem={activeItem}
            onActivePanelTabChange={view.openPanelTab}
            onBackToLibrary={() => view.openPanelTab("library")}
            onReplacePanelTab={view.replacePanelTab}
            onOpenVersionHistory={openHistory}
          />
        )}
        <div className="relative isolate min-h-0 flex-1 overflow-hidden">
          <CanvasPanelContent autoFocus={autoFocus} />
          {dock.isDockable && (
            <LibraryDock
              {...library}
              id={dock.id}
              open={dock.isDocked}
              onClose={() => dock.setIsDocked(false)}
              triggerRef={dock.triggerRef}
            />
          )}
        </div>
      </PanelTabStateProvider>
    </CanvasSidePanel>
  );
}
