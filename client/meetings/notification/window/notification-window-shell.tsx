import { type MouseEvent as ReactMouseEvent, type ReactNode, useEffect, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useBridgeEvent } from "@/client/core/bridge/use-bridge-event";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { cn } from "@/client/kit/cn";
import { closeAllOverlays } from "@/client/kit/menus/overlay-close";
import { ClickThrough } from "./click-through";
import { HeightReports } from "./height-reports";

/** For tooltips. */
const HOVERED_EXTRA_PX = 140;
/** For menus. */
const FORCED_EXTRA_PX = 320;

/** Where nothing is drawn. Menus, dialogs and toasts stand beside the cards in the page. */
const EMPTY = "html, body, #root";
const NOT_DRAGGED = "button, a, [data-no-drag]";

interface NotificationWindowShellProps {
  readonly isDragDisabled: boolean;
  /** Something is open that needs the whole window. */
  readonly isInteractionForced: boolean;
  /** The pointer comes to the cards, or leaves them. */
  readonly onHover: (isOver: boolean) => void;
  readonly children: ReactNode;
}

/** Keeps the window as high as its cards, lets clicks through beside them, and moves it by them. */
export function NotificationWindowShell({
  isDragDisabled,
  isInteractionForced,
  onHover,
  children,
}: NotificationWindowShellProps) {
  const contentRef = useRef<HTMLDivElement>(null);
  const [clickThrough] = useState(() => new ClickThrough());
  const [heights] = useState(() => new HeightReports());
  const [isHovered, setHovered] = useState(false);
  const [isDragging, setDragging] = useState(false);

  useEffect(() => {
    const content = contentRef.current;
    return content ? heights.follow(content) : undefined;
  }, [heights]);
  useEffect(() => {
    if (isInteractionForced) heights.setExtra(FORCED_EXTRA_PX);
    else heights.setExtra(isHovered ? HOVERED_EXTRA_PX : 0);
  }, [heights, isInteractionForced, isHovered]);

  useEffect(
    () => clickThrough.claim({ isForced: isInteractionForced, isDragging }),
    [clickThrough, isInteractionForced, isDragging],
  );
  useBridgeEvent("notification-window:set-stack-data", () => clickThrough.claimAgain());

  useEffect(() => {
    const page = document.documentElement;
    const move = ({ target }: MouseEvent) => {
      setHovered(true);
      clickThrough.claim({ isOver: target instanceof Element && !target.matches(EMPTY) });
    };
    const leave = () => {
      setHovered(false);
      clickThrough.claim({ isOver: false });
      closeAllOverlays();
    };
    page.addEventListener("mousemove", move);
    page.addEventListener("mouseleave", leave);
    return () => {
      page.removeEventListener("mousemove", move);
      page.removeEventListener("mouseleave", leave);
    };
  }, [clickThrough]);

  useEffect(() => (isDragging ? followDrag(() => setDragging(false)) : undefined), [isDragging]);
  const drag = ({ button, target, currentTarget, screenX, screenY }: ReactMouseEvent) => {
    if (isDragDisabled || button !== PRIMARY_BUTTON || !(target instanceof Element)) return;
    // Menus stand elsewhere in the page, though they belong to a card.
    if (!currentTarget.contains(target) || target.closest(NOT_DRAGGED)) return;
    appBridge.send("notification-window:start-drag", { mouseX: screenX, mouseY: screenY });
    setDragging(true);
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: windows are moved with the pointer only.
    <div
      ref={contentRef}
      onMouseDown={drag}
      onMouseEnter={() => onHover(true)}
      onMouseLeave={() => onHover(false)}
      className={cn(
        "absolute inset-x-3 top-3 select-none",
        isDragDisabled ? "cursor-default" : "cursor-grab",
        isDragging && "cursor-grabbing",
      )}
    >
      {children}
    </div>
  );
}

/** Moves the window with the pointer until it is released or the returned function is called. */
function followDrag(onEnd: () => void): () => void {
  const move = ({ buttons, screenX, screenY }: MouseEvent) => {
    // It was released where no page hears of it.
    if (buttons === 0) onEnd();
    else appBridge.send("notification-window:drag-move", { mouseX: screenX, mouseY: screenY });
  };
  window.addEventListener("mousemove", move);
  window.addEventListener("mouseup", onEnd);
  return () => {
    window.removeEventListener("mousemove", move);
    window.removeEventListener("mouseup", onEnd);
    appBridge.send("notification-window:drag-end");
  };
}
