const UNITS = ["B", "KB", "MB", "GB", "TB"] as const;

/** "1.5 MB"; nothing for an empty or unknown size. */
export function formatBytes(bytes: number | null | undefined): string {
  if (!bytes) return "";
  let value = bytes;
  let unit = 0;
  while (value >= 1024 && unit < UNITS.length - 1) {
    value /= 1024;
    unit += 1;
  }
  const isWhole = value >= 10 || unit === 0;
  return `${isWhole ? Math.round(value) : Math.round(value * 10) / 10} ${UNITS[unit]}`;
}
