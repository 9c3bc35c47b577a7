import { type StatsFs, statfsSync } from "node:fs";
import { ServiceError } from "../contract/service-error";

/** So much of the disk stays free for what people write: files take no more. */
export const KEPT_FREE_BYTES = 2 * 2 ** 30;

/** What the system says where no byte more can be written. */
const FULL = new Set(["ENOSPC", "EDQUOT", "SQLITE_FULL"]);

export function isDiskFull(error: unknown): boolean {
  return error instanceof Error && "code" in error && FULL.has(String(error.code));
}

/** Refuses a file for which there is no room. */
export function checkDiskRoom(
  folder: string,
  bytes: number,
  readDisk: (path: string) => Pick<StatsFs, "bavail" | "bsize"> = statfsSync,
): void {
  const { bavail, bsize } = readDisk(folder);
  if (bavail * bsize - bytes < KEPT_FREE_BYTES) throw diskFull();
}

export function diskFull(): ServiceError {
  return new ServiceError(507, "The disk of your workspace is full. An admin has to make room first.");
}
