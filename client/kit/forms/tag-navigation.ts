/** The text field has the keys, not a tag. */
export const NO_TAG = -1;

/** From the field to the last tag, then left; from the first tag round to the last. */
export function previousTag(active: number, count: number): number {
  return active <= 0 ? count - 1 : active - 1;
}

/** To the right, and from the last tag back into the field. */
export function nextTag(active: number, count: number): number {
  return active >= count - 1 ? NO_TAG : active + 1;
}

/** `count` is the number of tags before the removal. */
export function tagAfterRemoval(active: number, count: number): number {
  return count === 1 ? NO_TAG : Math.max(active - 1, 0);
}
