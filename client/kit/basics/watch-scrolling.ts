/**
 * Calls `measure` now, and once a frame while the container scrolls or its size or that of its content changes.
 */
export function watchScrolling(container: HTMLElement, measure: () => void): () => void {
  let frame = 0;
  const measureSoon = () => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(measure);
  };

  // Content that grows leaves the container's own size as it is.
  const sizes = new ResizeObserver(measureSoon);
  const content = new MutationObserver((changes) => {
    for (const { addedNodes, removedNodes } of changes) {
      for (const node of removedNodes) if (node instanceof Element) sizes.unobserve(node);
      for (const node of addedNodes) if (node instanceof Element) sizes.observe(node);
    }
    measureSoon();
  });

  measure();
  for (const element of [container, ...container.children]) sizes.observe(element);
  content.observe(container, { childList: true });
  container.addEventListener("scroll", measureSoon, { passive: true });
  return () => {
    cancelAnimationFrame(frame);
    sizes.disconnect();
    content.disconnect();
    container.removeEventListener("scroll", measureSoon);
  };
}
