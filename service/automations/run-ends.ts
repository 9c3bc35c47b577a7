import { progressRecords, type TurnEnd } from "../assistant/progress";
import { type AutomationRunRecord, runInChat } from "../records/automation-runs";
import type { Store } from "../store/store";

/** Tells of every run in which the assistant has stopped working, and how. Answers what ends it. */
export function onRunEnd(
  store: Store,
  listener: (run: AutomationRunRecord, end: TurnEnd | undefined) => void,
): () => void {
  return progressRecords(store).onChange((change) => {
    if (change.kind !== "put" || !change.previous?.is_working || change.record.is_working) return;
    const { id, turn_end } = change.record;
    const run = runInChat(store, id);
    if (run) listener(run, turn_end);
  });
}
