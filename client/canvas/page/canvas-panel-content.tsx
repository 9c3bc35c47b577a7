/*
 * Draws the panel's tabs on top of each other, each in a region of its own, with only the active
 * one in sight. Tabs that have been mounted stay so while hidden, which keeps their state, until
 * they are closed in the tab strip. The library and the text have fixed places; the others are
 * described from the panel's items and get their content from a module that is loaded late. View,
 * layout and rights come from the page's context, so the regions follow whatever changes there.
 */
import type { ComponentProps, KeyboardEvent, ReactNode } from "react";
import { CanvasLibrary } from "@/client/canvas/library/canvas-library";
import { describePanelTab } from "@/client/canvas/tabs/describe-panel-tab";
import type { PanelTabId } from "@/client/canvas/tabs/panel-item";
import { PanelItemHeader } from "@/client/canvas/tabs/panel-item-header";
import type { PanelTabContent } from "@/client/canvas/tabs/panel-tab-content";
import { panelTabButtonId, panelTabRegionId } from "@/client/canvas/tabs/panel-tab-ids";
import type { TerminalAvailability } from "@/client/canvas/terminal/terminal-availability";
import { cn } from "@/client/kit/cn";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { PreviewHeader } from "@/client/previews/header/preview-header";
import { PreviewHeaderProvider } from "@/client/previews/header/preview-header-provider";
import { useCanvasPage, useIsCurrentChatLoading } from "./canvas-page-context";
import { CanvasText } from "./canvas-text";
import { usePanelItems } from "./panel-items-provider";
import { useMountedTabs } from "./use-mounted-tabs";

/** Files, terminals and the like come when a tab asks for them. */
const tabContent = lateModule(() => import("@/client/canvas/tabs/panel-tab-content"));

interface CanvasPanelContentProps {
  /** Whether the text takes the focus as soon as it is there. */
  readonly autoFocus: boolean;
}

/** The content of the panel's open tabs. One is in sight, the others wait as they were left. */
export function CanvasPanelContent({ autoFocus }: CanvasPanelContentProps) {
  const { canvas, canEdit, hasChats, chatId, view, layout, activePanelTab, isPanelVisible, isTextShown } =
    useCanvasPage();
  const { sources, library, addFiles, dock } = usePanelItems();
  const isCurrentChatLoading = useIsCurrentChatLoading();
  const { isNarrow } = layout;
  /** Whether a strip of tabs stands above, from which tabs are closed for good. */
  const hasTabStrip = hasChats && !isNarrow;
  // Only a docked dock lies over the text; the text then makes room on the right and gives up its
  // table of contents.
  const isTextCovered = dock.isDockable && dock.isDocked;
  const mountedTabs = useMountedTabs(activePanelTab, isPanelVisible);
  // With a strip, a tab missing from the open ones was closed and is unmounted, which ends its
  // state. Without one, as on a narrow page, nothing is closed for good, so whatever was mounted
  // stays. The active tab is kept even if the list doesn't name it.
  const isKept = (tab: PanelTabId) =>
    !hasTabStrip || tab === activePanelTab || view.openPanelTabs.includes(tab);
  // The library and the text are drawn at their own places, and would appear twice if they were
  // left in here.
  const otherTabs = [...mountedTabs].filter((tab) => tab !== "canvas" && tab !== "library" && isKept(tab));
  const region = (tab: PanelTabId) => ({
    tab,
    isActive: tab === activePanelTab,
    hasTabButton: hasTabStrip,
  });

  // Ctrl+D closes the terminal's tab. It is caught in the capture phase, before the terminal
  // inside gets the key, and the browser's own shortcut is held back. With another modifier, such
  // as Ctrl+Shift+D, the key goes through untouched.
  const endShell = (event: KeyboardEvent) => {
    const isCtrlD =
      event.ctrlKey && !event.metaKey && !event.altKey && !event.shiftKey && event.code === "KeyD";
    if (!isCtrlD) return;
    event.preventDefault();
    event.stopPropagation();
    view.closePanelTab("terminal");
  };
  return (
    <>
      <PanelRegion {...region("library")} label="Canvas Library">
        {mountedTabs.has("library") && <CanvasLibrary {...library} />}
      </PanelRegion>
      {otherTabs.map((tab) => {
        // There may be no description for a tab: the region is then called "Tab", and the content
        // stands without a header.
        const item = describePanelTab(tab, sources);
        const content = (
          <LateTabContent
            tab={tab}
            canvas={canvas}
            isActive={tab === activePanelTab}
            canEdit={canEdit}
            terminal={terminalAvailability({ canEdit, isNarrow, chatId })}
            onClose={() => view.closePanelTab(tab)}
          />
        );
        // The key ties a region to its tab, so closing a neighbour doesn't remount the ones that
        // stay.
        return (
          <PanelRegion
            key={tab}
            {...region(tab)}
            label={item?.label ?? "Tab"}
            onKeyDownCapture={tab === "terminal" ? endShell : undefined}
          >
            {item?.kind === "attachment" ? (
              <PreviewHeaderProvider>
                {hasTabStrip ? (
                  <PanelItemHeader
                    canvas={canvas}
                    item={item}
                    onActivatePanelTab={view.openPanelTab}
                    onClosePanelTab={view.closePanelTab}
                    onReplacePanelTab={view.replacePanelTab}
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
          isShown={isTextShown}
          showTableOfContents={!isNarrow && !isTextCovered}
          isCovered={isTextCovered}
          isCurrentChatLoading={isCurrentChatLoading}
          onAddLibraryFiles={addFiles}
        />
      </PanelRegion>
    </>
  );
}

interface TerminalConditions {
  readonly canEdit: boolean;
  readonly isNarrow: boolean;
  readonly chatId: string | undefined;
}

/**
 * The first obstacle found is the one reported: a viewer on a narrow page gets "view-only", not
 * "mobile". Somebody who can edit on a wide page but has no chat yet gets "no-chat".
 */
function terminalAvailability({ canEdit, isNarrow, chatId }: TerminalConditions): TerminalAvailability {
  if (!canEdit) return { unavailableReason: "view-only" };
  if (isNarrow) return { unavailableReason: "mobile" };
  return chatId ? { chatId } : { unavailableReason: "no-chat" };
}

/**
 * Draws nothing until the module has arrived. The region around it stands already, so the tab can
 * be shown and named meanwhile.
 */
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
  // A tab panel takes its name from its tab's button. Where no strip is drawn that id would point
  // at nothing, so the label is given directly.
  const name = hasTabButton
    ? { role: "tabpanel", "aria-labelledby": panelTabButtonId(tab) }
    : { role: "region", "aria-label": label };
  // The passed props come first, so that none of them can replace the id, the hidden state or the
  // classes set here.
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
