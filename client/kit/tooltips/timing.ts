/** How long the pointer rests on an element before its tooltip opens. */
export const TOOLTIP_DELAY_MS = 500;
/** After one tooltip closed, the next opens at once for this long. */
export const TOOLTIP_TIMEOUT_MS = 300;

/**
 * When cards open for a pointer that rests on their trigger, and how long they stay once it has left: long enough to
 * reach them. They are the trigger's `delay` and `closeDelay`, in milliseconds.
 */
export const HOVER_CARDS = {
  /** Of a small mark or chip, which nobody points at without wanting it. */
  mark: { delay: 150, closeDelay: 120 },
  /** Of a word in a text, or of what a pointer crosses on its way to a menu. */
  word: { delay: 300, closeDelay: 150 },
  /** Of what stands in long lists: a pointer on its way across them opens nothing. */
  entry: { delay: 400, closeDelay: 150 },
} as const;
