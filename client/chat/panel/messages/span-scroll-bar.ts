/**
 * Keeps the content of a scrolling area as wide as the area itself, below its scroll bar. For `ref`. Container units
 * would say the same, but have the browser look at the area's styles again with every key pressed beside it.
 */
export function spanScrollBar(content: HTMLElement | null): (() => void) | undefined {
  const area = content?.parentElement;
  if (!area) return undefined;
  const observer = new ResizeObserver(([entry]) => {
    const width = entry?.borderBoxSize[0]?.inlineSize;
    if (width) content.style.width = `${width}px`;
  });
  observer.observe(area, { box: "border-box" });
  return () => observer.disconnect();
}
