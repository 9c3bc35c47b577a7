import { useSyncExternalStore } from "react";
import { type DraftKey, followDrafts, getDraft, keepDraft } from "@/client/core/storage/drafts";

/**
 * State for what people write: like `useState`, but kept by its place until `drop` is called once it was sent or given up.
 * What is the same as the initial value isn't kept, so that a field shows what others save in it.
 */
export function useDraft<Value>(key: DraftKey, initial: Value) {
  const draft = useSyncExternalStore(followDrafts, () => getDraft(key)) as Value | null;
  return {
    value: draft ?? initial,
    change: (value: Value) => keepDraft(key, value === initial ? null : value),
    drop: () => keepDraft(key, null),
  };
}
