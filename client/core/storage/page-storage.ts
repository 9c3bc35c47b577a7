import { reportException } from "@/client/core/crash-reports/crash-reports";

export type StorageType = "localStorage" | "sessionStorage";

interface StoredItem {
  readonly key: string;
  /** Per installation, the usual one, or per window. */
  readonly storageType?: StorageType;
}

/** A stored value; the default when there is none, and null when what is stored can't be read. */
export function getStorageItem<T>({
  key,
  storageType = "localStorage",
  defaultValue = null,
}: StoredItem & { readonly defaultValue?: T | null }): T | null {
  const text = window[storageType].getItem(key);
  if (!text) return defaultValue;
  try {
    return JSON.parse(text) as T;
  } catch (error) {
    reportException(error, { key, value: text });
    return null;
  }
}

/** Stores a value as JSON. Null, or no value, removes the key. */
export function setStorageItem({
  key,
  value = null,
  storageType = "localStorage",
}: StoredItem & { readonly value?: unknown }): void {
  if (value === null) {
    window[storageType].removeItem(key);
    return;
  }
  try {
    window[storageType].setItem(key, JSON.stringify(value));
  } catch (error) {
    // A full store costs remembered layout. It must not cost the page that wanted to remember it.
    reportException(error, { key });
  }
}
