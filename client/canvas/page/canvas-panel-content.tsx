import type { ComponentProps, KeyboardEvent, ReactNode } from "react";
import type { Canvas } from "@/api/types";
import { CanvasLibrary, type CanvasLibraryProps } from "@/client/canvas/library/canvas-library";
import { describePanelTab } from "@/client/canvas/tabs/describe-panel-tab";
import type { PanelTabId, PanelTabSources } from "@/client/canvas/tabs/panel-item";
import { PanelItemHeader } from "@/client/canvas/tabs/panel-item-header";
import type { PanelTabContent } from "@/client/canvas/tabs/panel-tab-content";
import { panelTabButtonId, panelTabRegionId } from "@/client/canvas/tabs/panel-tab-ids";
import type { TerminalAvailability } from "@/client/canvas/terminal/terminal-availability";
import { cn } from "@/client/kit/cn";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { PreviewHeader } from "@/client/previews/header/preview-header";
import { PreviewHeaderProvider } from "@/client/previews/header/preview-header-provider";
import { CanvasText } from "./canvas-text";
import { useMountedTabs } from "./use-mounted-tabs";

/** Files, terminals and the like come when a tab asks for them. */
const tabContent = lateModule(() => import("@/client/canvas/tabs/panel-tab-content"));

interface CanvasPanelContentProps {
  readonly canvas: Canvas;
  readonly canEdit: boolean;
  readonly autoFocus: boolean;
  readonly showTableOfContents: boolean;
  readonly isPanelVisible: boolean;
  readonly isCurrentChatLoading: boolean;
  readonly terminal: TerminalAvailability;
  readonly library: CanvasLibraryProps;
  /** Adds files to the library. Rejects when that fails, and leaves it to the caller to tell. */
  readonly onAddLibraryFiles: (files: readonly File[]) => Promise<unknown>;
  /** Whether something floats over the right edge of the text, which then moves out of its way. */
  readonly isDocumentCovered: boolean;
  readonly activePanelTab: PanelTabId;
  readonly openPanelTabs: readonly PanelTabId[];
  readonly panelTabSources: PanelTabSources;
  /** Whether a strip of tabs stands above, from which tabs are closed for good. */
  readonly panelTabsShown?: boolean;
  readonly onOpenPanelTab: (tab: PanelTabId) => void;
  readonly onClosePanelTab: (tab: PanelTabId) => void;
  readonly onReplacePanelTab: (oldId: PanelTabId, newId: PanelTabId) => void;
}

/** What the open tabs of the panel show. One is in sight, the others wait as they were left. */
export function CanvasPanelContent({
  canvas,
  canEdit,
  autoFocus,
  showTableOfContents,
  isPanelVisible,
  isCurrentChatLoading,
  terminal,
  library,
  onAddLibraryFiles,
  isDocumentCovered,
  activePanelTab,
  openPanelTabs,
  panelTabSources,
  panelTabsShown = false,
  onOpenPanelTab,
  onClosePanelTab,
  onReplacePanelTab,
}: CanvasPanelContentProps) {
  const mountedTabs = useMountedTabs(activePanelTab, isPanelVisible);
  const isKept = (tab: PanelTabId) =>
    !panelTabsShown || tab === activePanelTab || openPanelTabs.includes(tab);
  const otherTabs = [...mountedTabs].filter((tab) => tab !== "canvas" && tab !== "library" && isKept(tab));
  const region = (tab: PanelTabId) => ({
    tab,
    isActive: tab === activePanelTab,
    hasTabButton: panelTabsShown,
  });

  const endShell = (event: KeyboardEvent) => {
    const isCtrlD =
      event.ctrlKey && !event.metaKey && !event.altKey && !event.shiftKey && event.code === "KeyD";
    if (!isCtrlD) return;
    event.preventDefault();
    event.stopPropagation();
    onClosePanelTab("terminal");
  };
  return (
    <>
      <PanelRegion {...region("library")} label="Canvas Library">
        {mountedTabs.has("library") && <CanvasLibrary {...library} />}
      </PanelRegion>
      {otherTabs.map((tab) => {
        const item = describePanelTab(tab, panelTabSources);
        const content = (
          <LateTabContent
            tab={tab}
            canvas={canvas}
            isActive={tab === activePanelTab}
            canEdit={canEdit}
            terminal={terminal}
            onClose={() => onClosePanelTab(tab)}
          />
        );
        return (
          <PanelRegion
            key={tab}
            {...region(tab)}
            label={item?.label ?? "Tab"}
            onKeyDownCapture={tab === "terminal" ? endShell : undefined}
          >
            {item?.kind === "attachment" ? (
              <PreviewHeaderProvider>
                {panelTabsShown ? (
                  <PanelItemHeader
                    canvas={canvas}
                    item={item}
                    onActivatePanelTab={onOpenPanelTab}
                    onClosePanelTab={onClosePanelTab}
                    onReplacePanelTab={onReplacePanelTab}
                  />
                ) : (
                  <PreviewHeader />
                )}
                {content}
              </PreviewHeaderProvider>
            ) : (
              content
            )}
          </PanelRegion>
        );
      })}
      <PanelRegion {...region("canvas")} label={canvas.title || "Canvas"}>
        <CanvasText
          canvas={canvas}
          canEdit={canEdit}
          autoFocus={autoFocus}
          isShown={isPanelVisible && activePanelTab === "canvas"}
          showTableOfContents={showTableOfContents && !isDocumentCovered}
          isCovered={isDocumentCovered}
          isCurrentChatLoading={isCurrentChatLoading}
          onAddLibraryFiles={onAddLibraryFiles}
        />
      </PanelRegion>
    </>
  );
}

function LateTabContent(props: ComponentProps<typeof PanelTabContent>) {
  const content = useLateModule(tabContent);
  return content && <content.PanelTabContent {...props} />;
}

interface PanelRegionProps {
  readonly tab: PanelTabId;
  readonly label: string;
  readonly isActive: boolean;
  readonly hasTabButton: boolean;
  readonly onKeyDownCapture?: ((event: KeyboardEvent) => void) | undefined;
  readonly children: ReactNode;
}

/**
 * The place of one tab. Out of sight it keeps its layout, so that it is back at once, but isn't drawn, can't be reached
 * and follows no changes.
 */
function PanelRegion({ tab, label, isActive, hasTabButton, ...props }: PanelRegionProps) {
  const name = hasTabButton
    ? { role: "tabpanel", "aria-labelledby": panelTabButtonId(tab) }
    : { role: "region", "aria-label": label };
  return (
    <div
      {...props}
      {...name}
      id={panelTabRegionId(tab)}
      aria-hidden={!isActive || undefined}
      className={cn("absolute inset-0 flex flex-col", !isActive && "-z-1 [content-visibility:hidden]")}
    />
  );
}
