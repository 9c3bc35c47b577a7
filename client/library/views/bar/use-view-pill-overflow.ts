import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import type { CanvasListViewItem } from "./canvas-list-view-items";
import { computeVisibleViewPills } from "./compute-visible-view-pills";

/**
 * Measures which views have room in the bar.
 * @returns The keys of the views that stay in it; none until they are measured for the first time.
 */
export function useViewPillOverflow(items: readonly CanvasListViewItem[]) {
  const barRef = useRef<HTMLDivElement>(null);
  /** Holds a copy of each pill and of each text of the trigger. */
  const measureRef = useRef<HTMLDivElement>(null);
  const [visibleKeys, setVisibleKeys] = useState<readonly string[]>();

  const measure = useEffectEvent(() => {
    const [bar, layer] = [barRef.current, measureRef.current];
    if (!bar || !layer) return;
    const { visibleKeys: next } = computeVisibleViewPills({
      items,
      itemWidths: [...layer.querySelectorAll("[data-view-pill-measure]")].map(widthOf),
      moreButtonWidths: new Map(
        [...layer.querySelectorAll<HTMLElement>("[data-more-views-measure]")].map((copy) => [
          Number(copy.dataset.hiddenCount),
          widthOf(copy),
        ]),
      ),
      availableWidth: widthOf(bar),
      gap: Number.parseFloat(getComputedStyle(layer).columnGap) || 0,
    });
    // The same ones again need no second drawing.
    setVisibleKeys((current) => (current?.join() === next.join() ? current : next));
  });

  const look = items.map(({ key, label, isActive }) => `${key} ${isActive} ${label}`).join("\n");
  // biome-ignore lint/correctness/useExhaustiveDependencies: widths follow from how the items look.
  useLayoutEffect(() => measure(), [look]);
  useEffect(() => {
    if (!barRef.current) return;
    const observer = new ResizeObserver(() => measure());
    observer.observe(barRef.current);
    return () => observer.disconnect();
  }, []);

  return { barRef, measureRef, visibleKeys };
}

function widthOf(element: Element): number {
  return element.getBoundingClientRect().width;
}
