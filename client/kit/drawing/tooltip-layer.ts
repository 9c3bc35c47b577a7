import type { CSSProperties, FocusEvent, PointerEvent } from "react";

/** Between a place of the chart and the tooltip above it. */
const GAP_PX = 12;
/** The tooltip keeps off the window's edges. */
const EDGE_PX = 8;

/** Centres the tooltip above the place where its layer lies. */
export const TOOLTIP_LAYER_STYLE: CSSProperties = {
  position: "absolute",
  bottom: GAP_PX,
  width: "max-content",
  translate: "-50%",
};

/** Handlers for a chart whose tooltip would be cut off in its own frame: its layer follows pointer and focus. */
export function moveTooltipLayer(layer: HTMLElement) {
  const moveTo = (x: number, y: number) => {
    const { offsetWidth, offsetHeight } = (layer.firstElementChild ?? layer) as HTMLElement;
    const reach = offsetWidth / 2 + EDGE_PX;
    const left = Math.max(reach, Math.min(x, window.innerWidth - reach));
    const top = Math.max(offsetHeight + GAP_PX + EDGE_PX, y);
    layer.style.translate = `${left}px ${top}px`;
  };
  const follow = ({ clientX, clientY }: PointerEvent) => moveTo(clientX, clientY);
  return {
    onPointerDown: follow,
    onPointerEnter: follow,
    onPointerMove: follow,
    onFocus({ currentTarget }: FocusEvent) {
      const { left, top, width, height } = currentTarget.getBoundingClientRect();
      moveTo(left + width / 2, top + height / 2);
    },
  };
}
