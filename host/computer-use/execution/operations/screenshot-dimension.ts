/** The longest edge of a picture, in dots. Models make larger ones smaller before they look at them. */
export const SCREENSHOT_DIMENSION_LIMIT = 1568;

/** What was asked for, as far as it is allowed. */
export function limitDimension(requested: unknown): number {
  const isUsable = Number.isInteger(requested) && Number(requested) > 0;
  return isUsable ? Math.min(Number(requested), SCREENSHOT_DIMENSION_LIMIT) : SCREENSHOT_DIMENSION_LIMIT;
}
