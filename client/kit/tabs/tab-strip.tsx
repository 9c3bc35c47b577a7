import {
  type KeyboardEvent,
  type ReactElement,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
} from "react";
import { Separator } from "@/client/kit/basics/separator";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { OwnedTabs } from "./owned-tabs";
import { placeAfterKey } from "./place-after-key";
import { StripTab } from "./strip-tab";

export interface TabStripItem {
  readonly id: string;
  readonly label: string;
  readonly icon: ReactElement;
  /** A tab with a description has a hover card. */
  readonly description?: string | undefined;
}

export interface TabStripProps {
  readonly tabs: readonly TabStripItem[];
  readonly activeTab: string | undefined;
  readonly onSelectTab: (id: string) => void;
  readonly onCloseTab: (id: string) => void;
  /** Without it tabs open elsewhere. */
  readonly onNewTab?: (() => void) | undefined;
  /** The element ids of a tab's button and of the panel that it shows. */
  readonly tabElementId: (id: string) => string;
  readonly panelElementId: (id: string) => string;
  /** What its controls report as: "canvas-panel" gives "select-canvas-panel-tab" and so on. */
  readonly analyticsName: string;
  readonly "aria-label"?: string;
  /** Stand before the tabs and at the end of the strip. */
  readonly start?: ReactNode;
  readonly end?: ReactNode;
  readonly className?: string | undefined;
}

/** Open things as tabs that are chosen, closed and added. The panels that they show are the caller's. */
export function TabStrip({
  tabs,
  activeTab,
  onSelectTab,
  onCloseTab,
  onNewTab,
  tabElementId,
  panelElementId,
  analyticsName,
  "aria-label": label = "Open tabs",
  start,
  end,
  className,
}: TabStripProps) {
  const list = useRef<HTMLElement>(null);
  const closedFromWithin = useRef(false);
  const activePlace = tabs.findIndex(({ id }) => id === activeTab);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a tab that opens or closes moves the active one.
  useEffect(() => {
    const button = activeTab === undefined ? null : document.getElementById(tabElementId(activeTab));
    if (closedFromWithin.current) button?.focus({ preventScroll: true });
    closedFromWithin.current = false;
    const { scrollWidth = 0, clientWidth = 0 } = list.current ?? {};
    if (scrollWidth > clientWidth) {
      button?.scrollIntoView({ behavior: "smooth", block: "nearest", inline: "nearest" });
    }
  }, [activeTab, tabs.length]);

  const showActiveTab = useEffectEvent(() => {
    const button = activeTab === undefined ? null : document.getElementById(tabElementId(activeTab));
    button?.scrollIntoView({ block: "nearest", inline: "nearest" });
  });
  useEffect(() => {
    if (!list.current) return undefined;
    // In a wider strip all tabs may have had room.
    const resized = new ResizeObserver(([entry]) => {
      const { scrollWidth, clientWidth } = entry?.target ?? {};
      if (scrollWidth !== clientWidth) showActiveTab();
    });
    resized.observe(list.current);
    return () => resized.disconnect();
  }, []);

  const handleKeyDown = (event: KeyboardEvent, place: number) => {
    const target = placeAfterKey(event.key, place, tabs.length);
    const tab = target === undefined ? undefined : tabs[target];
    if (!tab) return;
    event.preventDefault();
    onSelectTab(tab.id);
    document.getElementById(tabElementId(tab.id))?.focus({ preventScroll: true });
  };

  return (
    <div
      data-slot="tab-strip"
      className={cn("flex h-11 shrink-0 items-center gap-1 border-border border-b px-2", className)}
    >
      {start && (
        <>
          {start}
          <Separator orientation="vertical" className="mx-1 h-4" />
        </>
      )}
      <FadeScroll
        axis="x"
        fadeDistance="lg"
        scrollRef={list}
        className="-my-1 flex min-w-0 scroll-px-8 gap-1 px-0.5 py-1 [scrollbar-width:none]"
      >
        <OwnedTabs label={label} tabIds={tabs.map(({ id }) => tabElementId(id))} />
        {tabs.map((tab, place) => (
          <StripTab
            key={tab.id}
            tab={tab}
            isActive={place === activePlace}
            isReachable={place === Math.max(activePlace, 0)}
            hasDivider={place > 0 && place !== activePlace && place !== activePlace + 1}
            buttonId={tabElementId(tab.id)}
            panelId={panelElementId(tab.id)}
            analyticsName={analyticsName}
            onSelect={() => onSelectTab(tab.id)}
            onClose={() => {
              closedFromWithin.current = list.current?.contains(document.activeElement) ?? false;
              onCloseTab(tab.id);
            }}
            onKeyDown={(event) => handleKeyDown(event, place)}
          />
        ))}
      </FadeScroll>
      {onNewTab && (
        <IconButton
          label="New tab"
          size="iconCompact"
          analyticsId={`open-${analyticsName}-new-tab`}
          analyticsCategory={`${analyticsName}-tabs`}
          className="text-icon-stroke"
          onClick={onNewTab}
        >
          <Icon name="IconPlusLarge" />
        </IconButton>
      )}
      <div className="@container flex h-4 min-w-0 flex-1 justify-center">
        {/* Parts the tabs from what stands at the end once they fill the strip. */}
        {end && <Separator orientation="vertical" className="@min-[5px]:hidden" />}
      </div>
      {end}
    </div>
  );
}
