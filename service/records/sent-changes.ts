import type { ActionItemAction } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** What an outside system would have been sent. This service has no line to any: the trial desk shows it. */
export interface SentChange extends StoredRecord {
  readonly organization_id: string;
  /** Such as "Linear". */
  readonly system: string;
  readonly action_item_id: string;
  readonly action: ActionItemAction;
  readonly sent_by: string;
  readonly sent_at: string;
  /** How the system calls what it made of the change. */
  readonly label: string | null;
  /** When somebody undid it. */
  readonly taken_back_at: string | null;
}

export const sentChanges = collection<SentChange>("sent-changes");

const sentFor = lookup(sentChanges, ({ action_item_id }) => action_item_id);

/** What was sent for a proposed change and not taken back since. */
export function sentChangeOf(store: Store, actionItemId: string): SentChange | undefined {
  return sentFor(store, actionItemId).findLast(({ taken_back_at }) => taken_back_at === null);
}
