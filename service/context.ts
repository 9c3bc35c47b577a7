import type { Clock } from "@/shared/clock";
import type { Conversation } from "./assistant/conversation";
import type { DesktopRequests } from "./computer-use/desktop-requests";
import type { Perform } from "./operations/operations";
import type { ActionItemRecord } from "./records/action-items";
import type { CanvasRecord } from "./records/canvases";
import type { RunCommand } from "./sandbox/run-command";
import type { Store } from "./store/store";
import type { UserEvents } from "./streams/user-events";
import type { TrialDesk } from "./trial-desk/trial-desk";

/** A text as markdown, or what makes it of the one that stands there at that moment. */
export type TextChange = string | ((markdown: string) => string);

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
  /** What chats ask of the desktops of those who let them. */
  readonly desktopRequests: DesktopRequests;
  /** The chats in which somebody reads or writes, by their ids. */
  readonly conversations: Map<string, Conversation>;
  /** The canvas with all that people have typed until now. Its record follows them some seconds later. */
  readonly readCanvas: (id: string) => CanvasRecord | undefined;
  /** A proposed change with all that people have written in its card until now. */
  readonly readActionItem: (id: string) => ActionItemRecord | undefined;
  /** Reads in steps what people have typed in the canvas until now: `readCanvas` then holds up nobody. */
  readonly prepareReading: (id: string) => Promise<void>;
  /** The same for what changes the text, which is opened in steps if it is long. */
  readonly prepareCanvas: (id: string) => Promise<void>;
  /** Lets the assistant change the canvas's text, for the person who asked for it. The chat will show the version. */
  readonly writeCanvas: (id: string, change: TextChange, askerId: string | null, chatId?: string) => void;
  /** Changes the canvas's text as the person would in a window of theirs. */
  readonly editCanvas: (id: string, change: TextChange, personId: string) => void;
  /** Makes a version of what was written in the canvas since the last one; for a chat only of what was asked there. */
  readonly keepCanvasVersion: (canvasId: string, chatId?: string) => void;
  readonly perform: Perform;
  /** Runs a command line in the chat's sandbox, for a person. */
  readonly runCommand: RunCommand;
  /** Takes the offer of a page that wants to talk, and gives the answer to it; nothing if it is no offer. */
  readonly answerCall: (offer: string) => Promise<string | undefined>;
}
