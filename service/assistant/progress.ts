import type { ChatStreamErrorData, ChatStreamEvent } from "@/api/types";
import type { ServiceContext } from "../context";
import { growingCollection } from "../store/growing-collection";
import type { StoredRecord } from "../store/store";

/** How the assistant's last turn ended. */
export type TurnEnd = "answered" | "failed" | "stopped";

/** The model and the people with which a turn must go on after a restart, beside the question. */
interface Asked {
  /** Everybody who had a say in it, last whoever it works for. */
  readonly speakers: readonly string[];
  readonly model?: string | null | undefined;
  readonly mode?: string | null | undefined;
}

interface ProgressRecord extends StoredRecord {
  /** Since when an interrupt holds back the queue. */
  readonly halted_at: string | null;
  /** Somebody waits for an answer. Still true after the service was cut off in the middle of one. */
  readonly is_working: boolean;
  readonly asked?: Asked;
  readonly turn_end?: TurnEnd;
  /** Why the last turn failed, until the next begins. */
  readonly failure?: ChatStreamErrorData | null;
  /** The time at which the last turn began or ended. */
  readonly changed_at?: string;
}

export const progressRecords = growingCollection<ProgressRecord>("chat-progress", { by: ["is_working"] });

/** The progress of a chat's turns, kept so that it is known after a restart. */
export interface Progress {
  isHalted(): boolean;
  wasCutOff(): boolean;
  beginTurn(asked: Asked): void;
  /** Somebody has a say in the turn from now on. */
  addSpeaker(userId: string): void;
  /** The model and the people of the last turn. Undefined in records of earlier versions. */
  asked(): Asked | undefined;
  endTurn(end: TurnEnd, failure?: ChatStreamErrorData): void;
  setHalted(isHalted: boolean): void;
  /** Why there is no answer, for those who come after the failure. */
  failure(): ChatStreamErrorData | null;
  /** The event that tells windows whether the chat's queue is halted. */
  news(): ChatStreamEvent;
}

export function createProgress({ store, clock }: ServiceContext, chatId: string): Progress {
  const read = (): ProgressRecord =>
    progressRecords(store).get(chatId) ?? { id: chatId, halted_at: null, is_working: false };
  const change = (changes: Partial<ProgressRecord>) => progressRecords(store).put({ ...read(), ...changes });
  return {
    isHalted: () => read().halted_at !== null,
    wasCutOff: () => read().is_working,
    beginTurn: (asked) => change({ asked, is_working: true, failure: null, changed_at: clock.iso() }),
    addSpeaker(userId) {
      const { asked } = read();
      if (asked) change({ asked: { ...asked, speakers: [...asked.speakers, userId] } });
    },
    asked: () => read().asked,
    endTurn: (turn_end, failure) =>
      change({ is_working: false, turn_end, failure: failure ?? null, changed_at: clock.iso() }),
    failure: () => read().failure ?? null,
    setHalted: (isHalted) => change({ halted_at: isHalted ? clock.iso() : null }),
    news: () => ({ event: "chat_queue_state", data: { halted_at: read().halted_at } }),
  };
}
