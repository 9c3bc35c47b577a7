import { type PointerEvent as HoverEvent, useEffect, useRef, useState } from "react";

const TOOLTIP_DELAY_MS = 200;
/** The tooltip points at the pointer's height, but stays this far from the handle's ends. */
const END_DISTANCE_PX = 12;
const MIDDLE = "50%";

/** A handle as high as the window has no one place for a tooltip: it shows where the pointer is. */
export function useResizeTooltip(isDragging: boolean) {
  const handle = useRef<HTMLDivElement>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [isOpen, setIsOpen] = useState(false);
  const [anchorTop, setAnchorTop] = useState(MIDDLE);

  const close = () => {
    clearTimeout(timer.current);
    setIsOpen(false);
  };

  useEffect(() => () => clearTimeout(timer.current), []);

  // A handle that moves away under a resting pointer hears of no leaving.
  useEffect(() => {
    if (!isOpen || isDragging) return undefined;
    const follow = ({ clientX, clientY }: PointerEvent) => {
      const bounds = handle.current?.getBoundingClientRect();
      if (!bounds || !contains(bounds, clientX, clientY)) setIsOpen(false);
    };
    window.addEventListener("pointermove", follow);
    return () => window.removeEventListener("pointermove", follow);
  }, [isOpen, isDragging]);

  const placeAt = (clientY: number) => {
    const { top = 0, height = 0 } = handle.current?.getBoundingClientRect() ?? {};
    const y = Math.min(Math.max(clientY - top, END_DISTANCE_PX), height - END_DISTANCE_PX);
    setAnchorTop(`${y}px`);
  };

  return {
    isOpen: isOpen && !isDragging,
    anchorTop,
    close,
    handleProps: {
      ref: handle,
      onPointerEnter: ({ clientY }: HoverEvent) => {
        clearTimeout(timer.current);
        placeAt(clientY);
        timer.current = setTimeout(() => setIsOpen(true), TOOLTIP_DELAY_MS);
      },
      onPointerMove: ({ clientY }: HoverEvent) => placeAt(clientY),
      onPointerLeave: close,
      onFocus: () => {
        if (!handle.current?.matches(":focus-visible")) return;
        setAnchorTop(MIDDLE);
        setIsOpen(true);
      },
      onBlur: close,
    },
  };
}

function contains({ left, right, top, bottom }: DOMRect, x: number, y: number): boolean {
  return x >= left && x <= right && y >= top && y <= bottom;
}
