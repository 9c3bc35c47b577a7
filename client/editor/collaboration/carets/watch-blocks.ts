/** A text of more blocks is longer than any window, and grows with each of them. */
const MOST_BLOCKS = 100;

/**
 * Calls when blocks of a text may have moved, once they are laid out and before they are painted. A text that is shorter than its window keeps its size then, so that its
 * blocks are watched one by one. Answers the function that ends it.
 */
export function watchBlocks(text: Element, onMove: () => void): () => void {
  const resized = new ResizeObserver(onMove);
  let watched = new Set<Element>();

  const watchNew = () => {
    const blocks = new Set(text.children.length > MOST_BLOCKS ? [] : text.children);
    for (const block of watched) if (!blocks.has(block)) resized.unobserve(block);
    for (const block of blocks) if (!watched.has(block)) resized.observe(block);
    watched = blocks;
    return blocks.size > 0;
  };
  const changed = new MutationObserver(() => {
    if (!watchNew()) return;
    // Whoever is watched anew is told of next, even when no size has changed.
    resized.unobserve(text);
    resized.observe(text);
  });

  resized.observe(text);
  watchNew();
  changed.observe(text, { childList: true });
  return () => {
    resized.disconnect();
    changed.disconnect();
  };
}
