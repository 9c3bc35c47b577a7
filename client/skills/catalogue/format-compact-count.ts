/**
 * Shortens counts for display with one formatter shared by all calls.
 */
const compactCount = new Intl.NumberFormat("en-US", { notation: "compact", maximumFractionDigits: 1 });

/** "1.2K" for 1234. */
export function formatCompactCount(count: number): string {
  return compactCount.format(count);
}
