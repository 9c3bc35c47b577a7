/*
 * Draws one tab as a box with two sibling buttons: a wide one that chooses the tab and a small
 * cross that closes it. It keeps no state, so the strip passes in the flags, the ids and the
 * handlers. A middle click on the wide button and a click on the cross both end in `onClose`.
 */
import type { KeyboardEvent, MouseEvent } from "react";
import { MIDDLE_BUTTON } from "@/client/core/ui/mouse-buttons";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { HoverCard, HoverCardContent, HoverCardTrigger } from "@/client/kit/tooltips/hover-card";
import { TabHoverCardContent } from "./tab-hover-card-content";
import type { TabStripItem } from "./tab-strip";

interface StripTabProps {
  readonly tab: TabStripItem;
  readonly isActive: boolean;
  /** One tab of the strip is a stop of the Tab key; the arrow keys lead to the others. */
  readonly isReachable: boolean;
  /**
   * Drawn at the tab's left edge. The strip leaves it out for the first tab, the active one and
   * the one right after it: with place 1 active among four tabs, only place 3 has a divider.
   */
  readonly hasDivider: boolean;
  /**
   * Must be what the strip's `tabElementId` gives, since the strip finds the button by this id to
   * focus it and to scroll to it.
   */
  readonly buttonId: string;
  readonly panelId: string;
  /**
   * "test" gives "select-test-tab" and "close-test-tab", both in the category "test-tabs".
   */
  readonly analyticsName: string;
  readonly onSelect: () => void;
  readonly onClose: () => void;
  /**
   * Bound to the wide button alone, so arrow keys pressed on the cross don't change tabs.
   */
  readonly onKeyDown: (event: KeyboardEvent) => void;
}

/** One tab of a strip with its cross. */
export function StripTab({
  tab,
  isActive,
  isReachable,
  hasDivider,
  buttonId,
  panelId,
  analyticsName,
  onSelect,
  onClose,
  onKeyDown,
}: StripTabProps) {
  const closeOnMiddleClick = (event: MouseEvent) => {
    // The right button raises this event too, and must not close the tab.
    if (event.button !== MIDDLE_BUTTON) return;
    event.preventDefault();
    onClose();
  };
  // Kept as an element because it is drawn either bare or as the trigger of a hover card.
  const button = (
    <Button
      role="tab"
      id={buttonId}
      aria-selected={isActive}
      aria-controls={panelId}
      tabIndex={isReachable ? 0 : -1}
      variant="ghost"
      size="compact"
      analyticsId={`select-${analyticsName}-tab`}
      analyticsCategory={`${analyticsName}-tabs`}
      onClick={onSelect}
      onAuxClick={closeOnMiddleClick}
      // The middle button would start to scroll the strip.
      onMouseDown={(event) => event.button === MIDDLE_BUTTON && event.preventDefault()}
      onKeyDown={onKeyDown}
      className={cn(
        "focus-visible:-outline-offset-2 w-full justify-start px-2 active:translate-none active:scale-none [&>svg]:shrink-0",
        isActive
          ? "bg-accent pr-7"
          : "font-normal text-secondary-foreground group-hover/tab:bg-accent group-hover/tab:pr-7",
      )}
    >
      {tab.icon}
      <span className="posthog-sensitive min-w-0 flex-1 overflow-hidden whitespace-nowrap text-left mask-r-from-[calc(100%-12px)]">
        {tab.label}
      </span>
    </Button>
  );
  // The cross joins the Tab order only in the active tab, right after its button. Elsewhere it
  // stays unseen and takes no clicks until the tab is hovered.
  return (
    <div
      role="presentation"
      className={cn(
        "group/tab relative w-44 min-w-32 shrink",
        hasDivider &&
          "before:absolute before:inset-y-1.5 before:-left-0.5 before:w-px before:bg-border hover:before:invisible",
      )}
    >
      {tab.description ? (
        <HoverCard>
          <HoverCardTrigger render={button} />
          <HoverCardContent align="start" sideOffset={6} className="max-w-72">
            <TabHoverCardContent
              payload={{ icon: tab.icon, title: tab.label, description: tab.description }}
            />
          </HoverCardContent>
        </HoverCard>
      ) : (
        button
      )}
      <Button
        variant="icon"
        size="iconXs"
        aria-label={`Close ${tab.label}`}
        tabIndex={isActive ? 0 : -1}
        analyticsId={`close-${analyticsName}-tab`}
        analyticsCategory={`${analyticsName}-tabs`}
        onClick={onClose}
        className={cn(
          "absolute top-0.5 right-0.5",
          !isActive &&
            "pointer-events-none opacity-0 group-hover/tab:pointer-events-auto group-hover/tab:opacity-100",
        )}
      >
        <Icon name="IconCrossLarge" size={12} />
      </Button>
    </div>
  );
}
