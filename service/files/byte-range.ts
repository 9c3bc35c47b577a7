export interface ByteRange {
  readonly start: number;
  /** The last byte, itself included. */
  readonly end: number;
}

/**
 * The part of a file that a `Range` header asks for; undefined for the whole file, which is also the answer to
 * several ranges at once; "unsatisfiable" when it lies behind the end.
 */
export function byteRange(header: string | undefined, size: number): ByteRange | "unsatisfiable" | undefined {
  const match = header?.match(/^bytes=(\d*)-(\d*)$/);
  if (!match || (match[1] === "" && match[2] === "")) return undefined;
  const first = match[1] === "" ? undefined : Number(match[1]);
  const last = match[2] === "" ? undefined : Number(match[2]);
  // "-500" asks for the last 500 bytes.
  const start = first ?? Math.max(size - (last ?? 0), 0);
  const end = first === undefined || last === undefined ? size - 1 : Math.min(last, size - 1);
  return start > end ? "unsatisfiable" : { start, end };
}
