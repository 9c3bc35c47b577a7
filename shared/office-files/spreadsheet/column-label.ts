/** "A" to "Z", then "AA". */
export function columnLabel(columnNumber: number): string {
  const index = columnNumber - 1;
  const last = String.fromCharCode(65 + (index % 26));
  return index < 26 ? last : `${columnLabel(Math.floor(index / 26))}${last}`;
}
