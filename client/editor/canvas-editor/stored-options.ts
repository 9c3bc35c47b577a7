import type { ResourceOption } from "@/api/types";
import { getStorageItem } from "@/client/core/storage/page-storage";
import { systemClock } from "@/shared/clock";

/** A stored list of options is asked for again after this time. */
export const OPTIONS_TTL_MS = 300_000;

interface StoredOptions {
  /** Milliseconds since 1970. */
  readonly timestamp: number;
  readonly ttlMs: number;
  readonly value: ResourceOption[];
}

/** A list that this window stored, whatever its age. Signing out and switching accounts remove all of them. */
export function readStoredOptions(key: string): StoredOptions | undefined {
  const stored = getStorageItem<Partial<StoredOptions>>({ key, storageType: "sessionStorage" });
  return typeof stored?.timestamp === "number" && Array.isArray(stored.value)
    ? (stored as StoredOptions)
    : undefined;
}

export function storeOptions(key: string, value: ResourceOption[]): void {
  const entry: StoredOptions = { timestamp: systemClock.now(), ttlMs: OPTIONS_TTL_MS, value };
  try {
    sessionStorage.setItem(key, JSON.stringify(entry));
  } catch {
    // A full store costs one more request after the page is loaded anew, nothing else.
  }
}
