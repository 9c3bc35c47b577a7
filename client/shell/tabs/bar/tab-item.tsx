/*
 * Draws one tab and its cross, and translates pointer and key events into the callbacks it was
 * given. It holds no state of its own: activation, closing and the width lock are decided above
 * it. The tab and the cross are siblings inside a card that carries the tab's id, and a drag
 * starts from that card. Events are therefore stopped or cancelled where a press on one part must
 * not act on another.
 */
import type { KeyboardEvent, MouseEvent, PointerEvent, SyntheticEvent } from "react";
import { MIDDLE_BUTTON, PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { type TabDragProps, useTabDrag } from "@/client/shell/tabs/drag/use-tab-drag";
import { TabStatusIcon } from "./tab-status-icon";
import { useTabTitle } from "./use-tab-title";

export interface TabItemProps extends TabDragProps {
  readonly isActive: boolean;
  /** A drag from another window holds it over this one. */
  readonly isHandedOver: boolean;
  /**
   * If a recording goes on as well, the status icon shows the recording alone.
   */
  readonly isAgentProcessing: boolean;
  readonly isRecordingOngoing: boolean;
  /** The window's only tab can't be closed. */
  readonly canClose: boolean;
  /** A line parts it from the tab before. */
  readonly isSeparatorVisible: boolean;
  /** Every tab keeps this width while the pointer closes one after the other. */
  readonly lockedWidth: number | undefined;
  /**
   * One mouse click can call this twice, at the press and at the click, so it must bear being
   * repeated for the tab that is already active.
   */
  readonly onActivate: () => void;
  readonly onClose: () => void;
  /**
   * Called before the closing, and only for a pointer.
   */
  readonly onRequestWidthLock: (width: number) => void;
  readonly onKeyDown: (event: KeyboardEvent<HTMLElement>) => void;
}

/** One tab of the window with its cross. */
export function TabItem({
  tab,
  isActive,
  isHandedOver,
  isAgentProcessing,
  isRecordingOngoing,
  canClose,
  isSeparatorVisible,
  lockedWidth,
  onActivate,
  onClose,
  onRequestWidthLock,
  onKeyDown,
  ...drag
}: TabItemProps) {
  const title = useTabTitle(tab);
  // The remaining props are passed on as they are. The second argument is true when this is the
  // window's only tab.
  const startDrag = useTabDrag({ tab, ...drag }, !canClose);

  // Acts when the button goes down, without waiting for the click. The click handler is still
  // needed for Enter and Space, which send no pointer event. Control with the primary button is
  // left out, as on macOS that opens the context menu.
  const activateOnPress = (event: PointerEvent) => {
    if (event.button === PRIMARY_BUTTON && !event.ctrlKey) onActivate();
  };
  const closeByPointer = (event: MouseEvent<HTMLElement>) => {
    // A press of a key comes as a click without a count.
    const card = event.detail > 0 ? event.currentTarget.closest("[data-tab-id]") : null;
    // Measured before the closing, while the card is still laid out. The card is taken because the
    // event may come from the small cross: if the card is 180 pixels wide, 180 is requested, not
    // the width of the cross.
    if (card) onRequestWidthLock(card.getBoundingClientRect().width);
    // Runs for keys as well, which close the tab without asking for a locked width.
    onClose();
  };
  const closeOnMiddleClick = (event: MouseEvent<HTMLElement>) => {
    // Browsers send this event for the secondary button too, which must open the menu and not
    // close the tab. The cross is absent from a single tab, but this handler isn't, so it has to
    // check for itself.
    if (event.button !== MIDDLE_BUTTON || !canClose) return;
    event.preventDefault();
    closeByPointer(event);
  };

  return (
    <div
      role="presentation"
      data-tab-id={tab.id}
      onPointerDown={startDrag}
      style={{ width: lockedWidth }}
      className={cn(
        "group/tab @container relative h-7",
        lockedWidth === undefined ? "w-56 min-w-9 shrink" : "shrink-0",
        isActive && lockedWidth === undefined && "min-w-24",
        isHandedOver && "z-1",
        isSeparatorVisible &&
          "before:absolute before:inset-y-1.5 before:-left-0.75 before:w-px before:bg-border-strong hover:before:invisible [:hover+&]:before:invisible",
      )}
    >
      <Button
        role="tab"
        id={tabElementId(tab.id)}
        aria-selected={isActive}
        aria-keyshortcuts="Control+Shift+ArrowLeft Control+Shift+ArrowRight"
        tabIndex={isActive ? 0 : -1}
        variant="ghost"
        size="compact"
        analyticsId="select-tab"
        analyticsCategory="tabs"
        onPointerDown={activateOnPress}
        onClick={onActivate}
        onAuxClick={closeOnMiddleClick}
        onMouseDown={keepFocus}
        onKeyDown={onKeyDown}
        className={cn(
          "focus-visible:-outline-offset-2 w-full justify-start px-2.5 active:translate-none active:scale-none [&>svg]:shrink-0",
          isActive || isHandedOver
            ? "bg-background shadow-raised hover:bg-background"
            : "font-normal text-secondary-foreground",
          canClose && (isActive ? "pr-7" : "@min-[64px]:group-hover/tab:pr-7"),
        )}
      >
        <TabStatusIcon
          path={tab.path}
          isRecordingOngoing={isRecordingOngoing}
          isAgentProcessing={isAgentProcessing}
        />
        <span className="posthog-sensitive min-w-0 flex-1 overflow-hidden whitespace-nowrap text-left mask-r-from-[calc(100%-12px)]">
          {title}
        </span>
      </Button>
      {canClose && (
        <Button
          variant="icon"
          size="iconXs"
          aria-label={`Close ${title}`}
          tabIndex={isActive ? 0 : -1}
          analyticsId="close-tab"
          analyticsCategory="tabs"
          onPointerDown={keepPlace}
          onMouseDown={keepFocus}
          onClick={closeByPointer}
          className={cn(
            "absolute top-0.5 right-0.5",
            !isActive &&
              "pointer-events-none opacity-0 @min-[64px]:group-hover/tab:pointer-events-auto @min-[64px]:group-hover/tab:opacity-100",
          )}
        >
          <Icon name="IconCrossLarge" size={12} />
        </Button>
      )}
    </div>
  );
}

/** Who writes in the page goes on writing there. Of the middle button it also keeps the strip from scrolling. */
function keepFocus(event: MouseEvent): void {
  // Cancelling the mouse press stops focus from moving, but the click still follows, so activating
  // and closing work as before.
  event.preventDefault();
}

/** The cross doesn't take its tab along. */
function keepPlace(event: SyntheticEvent): void {
  // The card around the cross starts a drag on the same event, so it mustn't travel up that far.
  event.stopPropagation();
}

/**
 * The bar uses the same id to scroll to a tab, to focus it and to list the tabs it owns, so all of
 * them have to go through here. A tab with the id "7" becomes "window-7".
 */
export function tabElementId(tabId: string): string {
  return `window-${tabId}`;
}
