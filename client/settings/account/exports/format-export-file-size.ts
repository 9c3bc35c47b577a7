/**
 * Turns a byte count into a short label, dividing by 1024 until the value fits its unit or GB is
 * reached.
 */
const UNITS = ["KB", "MB", "GB"] as const;

/** "1.5 KB"; "-" for a file that isn't there. */
export function formatExportFileSize(bytes: number | null | undefined): string {
  if (bytes === null || bytes === undefined) return "-";
  if (bytes < 1024) return `${bytes} B`;
  let value = bytes / 1024;
  let unit = 0;
  while (value >= 1024 && unit < UNITS.length - 1) {
    value /= 1024;
    unit += 1;
  }
  // The unrounded value decides on the decimal: 10239 bytes are just under 10 KB and read "10.0
  // KB", 10240 read "10 KB".
  return `${value.toFixed(value < 10 ? 1 : 0)} ${UNITS[unit]}`;
}
