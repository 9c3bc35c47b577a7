/** A text of more blocks is longer than any window, and grows with each of them. */
const MOST_BLOCKS = 100;
const REST_MS = 500;

export interface WatchedBlocks {
  /**
   * Leaves out moves that come from lines written now, which the caller knows of: told of by their layout, they would have
   * the browser go through all of a long text once more for each of them.
   */
  skipWrittenLines(): void;
  end(): void;
}

/**
 * Calls when blocks of a text may have moved, once they are laid out and before they are painted. A text that is shorter
 * than its window keeps its size then, so that its blocks are watched one by one.
 */
export function watchBlocks(text: Element, onMove: () => void): WatchedBlocks {
  const resized = new ResizeObserver(onMove);
  let watched = new Set<Element>();
  let rest: ReturnType<typeof setTimeout> | undefined;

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
  return {
    skipWrittenLines() {
      if (text.children.length <= MOST_BLOCKS) return;
      resized.unobserve(text);
      clearTimeout(rest);
      rest = setTimeout(() => resized.observe(text), REST_MS);
    },
    end() {
      clearTimeout(rest);
      resized.disconnect();
      changed.disconnect();
    },
  };
}
