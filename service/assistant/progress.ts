import type { ChatStreamEvent } from "@/api/types";
import type { ServiceContext } from "../context";
import { collection, type StoredRecord } from "../store/store";

interface ProgressRecord extends StoredRecord {
  /** Since when an interrupt holds back the queue. */
  readonly halted_at: string | null;
  /** Somebody waits for an answer. Still true after the service was cut off in the middle of one. */
  readonly is_working: boolean;
}

export const progressRecords = collection<ProgressRecord>("chat-progress");

/** What must be known of a chat's turns after a restart. */
export interface Progress {
  isHalted(): boolean;
  wasCutOff(): boolean;
  setWorking(isWorking: boolean): void;
  setHalted(isHalted: boolean): void;
  /** How windows are told of a halt. */
  news(): ChatStreamEvent;
}

export function createProgress({ store, clock }: ServiceContext, chatId: string): Progress {
  const read = () => progressRecords(store).get(chatId) ?? { id: chatId, halted_at: null, is_working: false };
  const change = (changes: Partial<ProgressRecord>) => progressRecords(store).put({ ...read(), ...changes });
  return {
    isHalted: () => read().halted_at !== null,
    wasCutOff: () => read().is_working,
    setWorking: (is_working) => change({ is_working }),
    setHalted: (isHalted) => change({ halted_at: isHalted ? new Date(clock.now()).toISOString() : null }),
    news: () => ({ event: "chat_queue_state", data: { halted_at: read().halted_at } }),
  };
}
