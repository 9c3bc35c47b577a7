const MEBIBYTE = 1_048_576;

/** The largest size of a single file, pictures included, unless the service's configuration names another limit. */
export const MAX_FILE_SIZE_BYTES = 10 * MEBIBYTE;

/** A size in whole megabytes, as texts name a limit. */
export function wholeMegabytes(bytes: number): number {
  return Math.round(bytes / MEBIBYTE);
}
