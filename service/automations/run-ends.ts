import { progressRecords, type TurnEnd } from "../assistant/progress";
import { type AutomationRunRecord, runOf } from "../records/automation-runs";
import { chats } from "../records/chats";
import type { Store } from "../store/store";

/** Tells of every run in which the assistant has stopped working, and how. Answers what ends it. */
export function onRunEnd(
  store: Store,
  listener: (run: AutomationRunRecord, end: TurnEnd | undefined) => void,
): () => void {
  return progressRecords(store).onChange((change) => {
    if (change.kind !== "put" || !change.previous?.is_working || change.record.is_working) return;
    const { id, turn_end } = change.record;
    const run = runOf(store, chats(store).get(id)?.canvas_id ?? "");
    if (run?.chat_id === id) listener(run, turn_end);
  });
}
