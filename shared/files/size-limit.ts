const MEBIBYTE = 1_048_576;

/** What a single file may have, a picture too, unless the service's configuration names another limit. */
export const MAX_FILE_SIZE_BYTES = 10 * MEBIBYTE;

/** A limit as texts name it. */
export function wholeMegabytes(bytes: number): number {
  return Math.round(bytes / MEBIBYTE);
}
