import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { PRIMARY_BUTTON } from "@/client/core/ui/mouse-buttons";
import { followDrag } from "./follow-drag";

interface SidebarDragOptions {
  /** Answers whether there is room to go on. */
  readonly onMove: (pointerX: number) => boolean;
  readonly onOutOfRoom: (() => void) | undefined;
  readonly onStart: (() => void) | undefined;
  readonly onEnd: (() => void) | undefined;
}

/** A drag of a panel's edge, from the press to the release or until there is no room left. */
export function useSidebarDrag({ onMove, onOutOfRoom, onStart, onEnd }: SidebarDragOptions) {
  const [isDragging, setIsDragging] = useState(false);
  // Further events can come before the end of the drag is drawn.
  const isRunning = useRef(false);

  const end = useEffectEvent(() => {
    if (!isRunning.current) return;
    isRunning.current = false;
    setIsDragging(false);
    onEnd?.();
  });
  const move = useEffectEvent((event: globalThis.PointerEvent) => {
    if (!isRunning.current || onMove(event.clientX)) return;
    end();
    onOutOfRoom?.();
  });

  useEffect(
    () => (isDragging ? followDrag({ onMove: (event) => move(event), onEnd: () => end() }) : undefined),
    [isDragging],
  );

  return {
    isDragging,
    startDrag(event: PointerEvent) {
      if (event.button !== PRIMARY_BUTTON) return;
      event.preventDefault();
      if (isRunning.current) return;
      isRunning.current = true;
      setIsDragging(true);
      onStart?.();
    },
  };
}
