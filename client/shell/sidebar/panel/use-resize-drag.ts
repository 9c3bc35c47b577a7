/*
 * Turns a press on the edge into widths for the sidebar context. `startDrag` stores where the
 * press began, and the effect then follows the pointer until the drag ends or the component goes
 * away.
 */
import { type PointerEvent as PressEvent, useEffect, useEffectEvent, useState } from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { followDrag } from "@/client/kit/panels/follow-drag";
import { useSidebar } from "@/client/kit/sidebar/sidebar-context";
import { COLLAPSE_BELOW_PX, MIN_SIDEBAR_WIDTH_PX } from "@/client/kit/sidebar/sidebar-widths";

/** A press that moves less is a click. */
const DRAG_THRESHOLD_PX = 3;

interface Drag {
  readonly startX: number;
  readonly startWidth: number;
}

interface ResizeDragOptions {
  /** 1 when the sidebar grows as the pointer goes right, -1 when it shrinks. */
  readonly direction: 1 | -1;
  readonly onDragChange: (isDragging: boolean) => void;
}

/** Drags the sidebar's edge. Pulled far enough inwards, or only clicked, the edge closes the sidebar. */
export function useResizeDrag({ direction, onDragChange }: ResizeDragOptions) {
  const { width, setWidth, canToggleSidebar, setIsOpenOnDesktop } = useSidebar();
  const [drag, setDrag] = useState<Drag>();

  const end = () => {
    setDrag(undefined);
    onDragChange(false);
  };

  // An effect event sees the latest values without being a dependency. Otherwise a new width could
  // restart the effect and reset `hasMoved`.
  const resizeTo = useEffectEvent((wanted: number) => {
    // Raised to the minimum before the collapse check, so a closing sidebar isn't left with a
    // width of a few pixels.
    setWidth(Math.max(wanted, MIN_SIDEBAR_WIDTH_PX));
    if (wanted >= COLLAPSE_BELOW_PX || !canToggleSidebar) return;
    end();
    setIsOpenOnDesktop(false);
  });
  const finish = useEffectEvent((wasClick: boolean) => {
    end();
    if (wasClick && canToggleSidebar) setIsOpenOnDesktop(false);
  });

  useEffect(() => {
    if (!drag) return undefined;
    // Stays true once set, so pulling the edge out and back again isn't a click.
    let hasMoved = false;
    return followDrag({
      onMove({ clientX }) {
        const distance = clientX - drag.startX;
        hasMoved ||= Math.abs(distance) > DRAG_THRESHOLD_PX;
        // Counted from the start, not from the last width: 256 with direction -1 and 40 px to the
        // left gives 296.
        resizeTo(drag.startWidth + direction * distance);
      },
      onEnd: (wasReleased) => finish(wasReleased && !hasMoved),
    });
  }, [drag, direction]);

  return {
    isDragging: drag !== undefined,
    startDrag: (event: PressEvent) => {
      if (event.button !== PRIMARY_BUTTON) return;
      event.preventDefault();
      if (drag) return;
      setDrag({ startX: event.clientX, startWidth: width });
      onDragChange(true);
    },
  };
}
