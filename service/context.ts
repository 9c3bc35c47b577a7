import type { Clock } from "@/shared/clock";
import type { Conversation } from "./assistant/conversation";
import type { Store } from "./store/store";
import type { UserEvents } from "./streams/user-events";
import type { TrialDesk } from "./trial-desk/trial-desk";

/** What every part of the running service shares. */
export interface ServiceContext {
  readonly store: Store;
  readonly clock: Clock;
  readonly dataFolder: string;
  /** Such as "http://localhost:4600". */
  readonly address: string;
  /** The second origin: what people uploaded or built never runs as a page of the service itself. */
  readonly contentAddress: string;
  readonly trialDesk: TrialDesk;
  readonly userEvents: UserEvents;
  /** The chats in which somebody reads or writes, by their ids. */
  readonly conversations: Map<string, Conversation>;
  /** Lets the records of canvases say what people have typed until now. */
  readonly writeCanvasRecords: () => void;
}
