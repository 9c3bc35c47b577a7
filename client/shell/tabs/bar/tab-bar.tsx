/*
 * Draws the window's row of tabs with the button for a new one, and turns closing, arrow keys and
 * the wheel into calls on the tab store. The store changes first; where that makes another tab
 * active, the window is then sent to its page. The bar works out what depends on neighbours, such
 * as separators and the shared width, and hands each entry just its own share. Tabs are found
 * again in the document by the element id that the tab item gives them.
 */
import { type KeyboardEvent, memo, useEffect, useRef, useState, type WheelEvent } from "react";
import { useCanvasesWithLoadingChat } from "@/client/chat/store/canvas-states";
import { useOngoingRecording } from "@/client/core/features/ongoing-recording";
import { canvasIdFromHref } from "@/client/core/links/link-address";
import { KEYBOARD_SHORTCUTS } from "@/client/core/shortcuts/bindings";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { OwnedTabs } from "@/client/kit/tabs/owned-tabs";
import { placeAfterKey } from "@/client/kit/tabs/place-after-key";
import { useTabDragHandoff } from "@/client/shell/tabs/drag/use-tab-drag-handoff";
import { useTabWindow } from "@/client/shell/tabs/drag/use-tab-window";
import { useActiveTabId, useIsDraggingTab, useTabStore, useTabs } from "@/client/shell/tabs/store/use-tabs";
import type { Tab } from "@/shared/bridge/payloads/tabs";
import { env } from "@/shared/env/page-env";
import { TabContextMenu } from "./tab-context-menu";
import { TabItem, type TabItemProps, tabElementId } from "./tab-item";
import { useActivateTab, useShowTab } from "./use-show-tab";
import { useTabHotkeys } from "./use-tab-hotkeys";
import { useWidthLock } from "./use-width-lock";

/** The window's tabs, in the desktop client's top bar. */
export function TabBar() {
  const tabs = useTabs();
  const store = useTabStore();
  const activeId = useActiveTabId();
  const busyCanvases = useCanvasesWithLoadingChat();
  const recording = useOngoingRecording();
  // A tab closed by pointer asks for the lock with its measured width, and the pointer's leaving
  // the bar releases it.
  const widthLock = useWidthLock(tabs.length);
  const activateTab = useActivateTab();
  const showTab = useShowTab();
  const strip = useRef<HTMLDivElement>(null);
  const isDraggingTab = useIsDraggingTab();
  // A tab dragged out of the strip is still in the store's list, so its id is kept here to leave
  // it out when separators are worked out.
  const [tornOffId, setTornOffId] = useState<string>();
  const handoffTabId = useTabDragHandoff(strip);
  useTabHotkeys();
  useTabWindow();

  // biome-ignore lint/correctness/useExhaustiveDependencies: a tab that opens or closes moves the active one.
  useEffect(() => {
    // By then everything has its place. Asked now, the browser would work that out twice.
    const frame = requestAnimationFrame(() => {
      const { scrollWidth = 0, clientWidth = 0 } = strip.current ?? {};
      // Everything fits, so there is nothing to scroll. A strip that isn't mounted counts as zero
      // against zero and ends here too.
      if (scrollWidth <= clientWidth) return;
      document
        .getElementById(tabElementId(activeId))
        ?.scrollIntoView({ block: "nearest", inline: "nearest" });
    });
    // If the active tab or the count changes before the frame comes, only the newer request may
    // scroll.
    return () => cancelAnimationFrame(frame);
  }, [activeId, tabs.length]);

  // Focus and the active tab must be read before the store closes anything, as afterwards the
  // element may be gone and another tab active. Without a next tab nothing else happens. Closing a
  // tab in the background leaves the page as it is, and focus moves on only if it was inside the
  // strip, so nobody is pulled out of the page.
  const close = (id: string) => {
    const hadFocus = strip.current?.contains(document.activeElement) ?? false;
    const wasActive = store.getActiveTab().id === id;
    const next = store.closeTab(id);
    if (!next) return;
    if (wasActive) showTab(next);
    if (hadFocus) document.getElementById(tabElementId(next.id))?.focus({ preventScroll: true });
  };
  // Keys that lead to no place return early and keep their normal effect. Focus alone doesn't
  // activate a tab; that takes a press or click.
  const moveFocus = (event: KeyboardEvent, place: number) => {
    const target = placeAfterKey(event.key, place, tabs.length);
    const tab = target === undefined ? undefined : tabs[target];
    if (!tab || target === undefined) return;
    event.preventDefault();
    // With the keys that take a selection along, the tab itself goes there.
    const moved = event.shiftKey && (event.ctrlKey || event.metaKey) ? tabs[place] : undefined;
    // With Control and Shift held, a tab at place 1 whose key leads to place 2 is itself put at 2.
    // Without them, focus goes to the tab at 2 and the order stays.
    if (moved) return store.moveTab(moved.id, target);
    document.getElementById(tabElementId(tab.id))?.focus();
  };
  /** A mouse has no wheel to the side. */
  const scrollSideways = ({ currentTarget, deltaX, deltaY }: WheelEvent<HTMLElement>) => {
    // A device that reports sideways movement scrolls the strip by itself, and adding to that
    // would move it twice.
    if (deltaX === 0) currentTarget.scrollLeft += deltaY;
  };
  // Neighbours are judged as if the torn-off tab had gone: if the first of three is dragged out,
  // the second counts as first and loses its line.
  const inStrip = tabs.filter(({ id }) => id !== tornOffId);
  // A raised tab has no line on either side. With A, B, C and D in the strip and B active, B and C
  // draw none before them, and D does.
  const isRaised = (tab: Tab | undefined) => tab?.id === activeId || tab?.id === handoffTabId;

  return (
    <div className="flex min-w-0 flex-1 items-center" onPointerLeave={widthLock.release}>
      <OwnedTabs label="Tabs" tabIds={tabs.map(({ id }) => tabElementId(id))} />
      <div
        ref={strip}
        onWheel={scrollSideways}
        className={cn(
          "-my-1 flex min-w-0 gap-1.25 overflow-x-auto px-0.5 py-1 [scrollbar-width:none]",
          widthLock.isReleasing && "[&>*>*]:transition-[width] [&>*>*]:duration-200",
        )}
      >
        {tabs.map((tab, place) => {
          // Undefined for a tab that shows no canvas. The checks below need that ruled out first:
          // with no recording, the recording's canvas id is undefined too, and the two would count
          // as equal.
          const canvasId = canvasIdFromHref(tab.path, env.KORVEL_WEB_BASE_URL);
          return (
            <TabEntry
              key={tab.id}
              tab={tab}
              place={place}
              dragAreaRef={strip}
              onTearOffChange={setTornOffId}
              isActive={tab.id === activeId}
              isHandedOver={tab.id === handoffTabId}
              isAgentProcessing={canvasId !== undefined && busyCanvases.has(canvasId)}
              isRecordingOngoing={canvasId !== undefined && canvasId === recording?.canvasId}
              canClose={tabs.length > 1}
              isSeparatorVisible={
                tab !== inStrip[0] && !isRaised(tab) && !isRaised(inStrip[inStrip.indexOf(tab) - 1])
              }
              lockedWidth={widthLock.width}
              onRequestWidthLock={widthLock.request}
              activate={activateTab}
              close={close}
              moveFocus={moveFocus}
            />
          );
        })}
      </div>
      <span
        className={cn("mx-0.5 h-4 w-px shrink-0 bg-border-strong", isRaised(inStrip.at(-1)) && "invisible")}
      />
      <IconButton
        label="New tab"
        keyboardBinding={KEYBOARD_SHORTCUTS.newTab}
        size="iconXs"
        className={cn(
          "translate-x-(--new-tab-shift) text-icon-stroke",
          !isDraggingTab && !handoffTabId && "transition-transform duration-150",
        )}
        data-new-tab-button=""
        analyticsId="new-tab"
        analyticsCategory="topbar"
        onClick={() => showTab(store.openNewTab())}
      >
        <Icon name="IconPlusLarge" />
      </IconButton>
    </div>
  );
}

/**
 * The handlers take an id or a place here, so the bar can pass the same ones to each entry. The
 * entry fills in its own tab before they reach the item.
 */
interface TabEntryProps extends Omit<TabItemProps, "onActivate" | "onClose" | "onKeyDown"> {
  readonly place: number;
  readonly activate: (id: string) => void;
  readonly close: (id: string) => void;
  readonly moveFocus: (event: KeyboardEvent, place: number) => void;
}

/** Drawn again only when its own tab changes: a switch concerns two of them. */
const TabEntry = memo(function TabEntry({ place, activate, close, moveFocus, ...item }: TabEntryProps) {
  // The tab is read without being taken out of the rest, so the spread below still passes it to
  // the item.
  const { tab } = item;
  return (
    <TabContextMenu tab={tab}>
      <TabItem
        {...item}
        onActivate={() => activate(tab.id)}
        onClose={() => close(tab.id)}
        onKeyDown={(event) => moveFocus(event, place)}
      />
    </TabContextMenu>
  );
});
