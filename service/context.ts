import type { Clock } from "@/shared/clock";
import type { Conversation } from "./assistant/conversation";
import type { CanvasRecord } from "./records/canvases";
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
  /** The canvas with all that people have typed until now. Its record follows them some seconds later. */
  readonly readCanvas: (id: string) => CanvasRecord | undefined;
  /** Puts the assistant's text in the place of the canvas's, for the person who asked for it. */
  readonly writeCanvas: (id: string, markdown: string, askerId: string | null) => void;
  /** Makes a version of what people have written in the canvas since the last one. */
  readonly keepCanvasVersion: (canvasId: string) => void;
}
