import { type Dispatch, type SetStateAction, useEffect, useRef, useState } from "react";
import { getStorageItem, type StorageType, setStorageItem } from "@/client/core/storage/page-storage";

/** Typing and dragging change a value many times a second; storage hears of it once they pause. */
const WRITE_DELAY_MS = 300;

interface StoredState<Value> {
  readonly key: string;
  readonly storageType?: StorageType;
  readonly defaultValue?: Value;
}

/** View state that is there again after a reload. It is read once; a later change of the key keeps the value. */
export function useStorageState<Value>(
  options: StoredState<Value> & { readonly defaultValue: Value },
): [Value, Dispatch<SetStateAction<Value>>];
export function useStorageState<Value>(
  options: StoredState<Value>,
): [Value | null, Dispatch<SetStateAction<Value | null>>];
export function useStorageState<Value>({
  key,
  storageType = "localStorage",
  defaultValue,
}: StoredState<Value>): [Value | null, Dispatch<SetStateAction<Value | null>>] {
  const [value, setValue] = useState<Value | null>(
    () => getStorageItem<Value>({ key, storageType }) ?? defaultValue ?? null,
  );
  const writer = useRef<DelayedWriter>(null);

  useEffect(() => {
    const current = createWriter((latest) => setStorageItem({ key, storageType, value: latest }));
    writer.current = current;
    window.addEventListener("pagehide", current.flush);
    return () => {
      window.removeEventListener("pagehide", current.flush);
      current.flush();
    };
  }, [key, storageType]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new key is a new place, to which the value is written too.
  useEffect(() => writer.current?.write(value), [value, key, storageType]);

  return [value, setValue];
}

interface DelayedWriter {
  readonly write: (value: unknown) => void;
  /** Writes at once what still waits. */
  readonly flush: () => void;
}

function createWriter(save: (value: unknown) => void): DelayedWriter {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let pending: unknown;
  const flush = () => {
    if (timer === undefined) return;
    clearTimeout(timer);
    timer = undefined;
    save(pending);
  };
  return {
    flush,
    write(value) {
      clearTimeout(timer);
      pending = value;
      timer = setTimeout(flush, WRITE_DELAY_MS);
    },
  };
}
