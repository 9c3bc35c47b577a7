import { setTimeout as wait } from "node:timers/promises";
import type {
  ChatCitation,
  ChatEventData,
  ChatStreamEvent,
  ChatToolResultBlock,
  ToolResultEntry,
} from "@/api/types";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import type { OriginalAnswer, StoredBlock } from "../records/chat-log";
import type { ChatRecord } from "../records/chats";
import { people } from "../records/people";
import { canWriteFor } from "../rights/chats";
import type { Reader } from "../rights/levels";
import { readerInChat } from "../rights/reader-in-chat";
import type { Commands } from "./commands";
import type { HandedWork } from "./hand-over";
import { createReply, type FinalBlock, type GrowingPart, type Reply } from "./reply";

/** The words to which the assistant answers, and who has a say in them. */
export interface Question {
  readonly text: string;
  readonly userId: string;
  /** Who else had a say in it. */
  readonly saidBy: readonly string[];
  /** The model and the response mode that were chosen for this question. */
  readonly model?: string | null | undefined;
  readonly mode?: string | null | undefined;
  /** A recording has ended: its notes are asked for. */
  readonly asksForNotes: boolean;
  /** The text describes what the automation beside the chat is to do. */
  readonly setsUpAutomation?: boolean | undefined;
  /** The same was asked before and is to be answered anew. */
  readonly isRepeated: boolean;
  /** Somebody asked just now, who sits before a screen: no automation, no agent. */
  readonly isInPerson?: boolean | undefined;
}

export interface ToolResult {
  readonly callId: string;
  readonly name: string;
  /** A text, or what the tool answered piece by piece. */
  readonly output: string | readonly ToolResultEntry[];
  readonly isError?: boolean;
}

/**
 * One answer of the assistant in the making: what its tools and scripts read and write. All that writes fails once the
 * turn is over.
 */
export interface Turn {
  readonly id: string;
  readonly service: ServiceContext;
  readonly question: Question;
  readonly commands: Commands;
  /** Aborted when the turn is stopped. */
  readonly signal: AbortSignal;
  chat(): ChatRecord;
  /** Whoever spoke last, unless they have left: for them the assistant works now, with what all who had a say may open. */
  asker(): Reader | undefined;
  /** Begins a text, a thought or a call. Several can grow side by side. */
  begin(block: FinalBlock): GrowingPart;
  /** Writes a thought at a reader's pace, as `say` does a text and `call` the input of a tool. */
  think(text: string): Promise<void>;
  say(text: string, citations?: ChatCitation[]): Promise<void>;
  /** Calls a tool and answers the call's id. */
  call(name: string, input: Record<string, unknown>): Promise<string>;
  /** Shows a first result of a call while it goes on. */
  showRunning(callId: string, entry: ToolResultEntry): void;
  /** Ends the message that is being written. */
  commit(original?: OriginalAnswer): void;
  /** Forgets the message that is being written: it begins anew. */
  takeBack(): void;
  /** Gives open tool calls their results. */
  finish(...results: ToolResult[]): Promise<void>;
  /** Whether everybody who had a say in this turn may change the canvas. Nobody may once it is over. */
  mayWrite(): boolean;
  /** Whether only whoever began the turn has had a say in it. */
  isOfOnePerson(): boolean;
  /** Takes the messages that were handed to this turn into the chat and answers their texts. */
  takeSteered(): string[];
  report(data: ChatEventData): void;
  tell(event: ChatStreamEvent): void;
  /** Takes so long as the trial desk's speed makes of it. */
  pause(ms: number, waitingOn?: string): Promise<void>;
  /** Lets a new chat of its own answer, waits for it, and tells its last words. */
  delegate(instructions: string, onStart: (chatId: string) => void): Promise<string>;
}

/** The chat in which a turn happens, as far as the turn needs it. */
export interface TurnHost {
  readonly service: ServiceContext;
  readonly commands: Commands;
  chat(): ChatRecord;
  /** A new time, later than everything in the chat. */
  nextTime(): string;
  tell(event: ChatStreamEvent): void;
  addMessage(message: {
    id?: string;
    role: "assistant" | "tool";
    content: StoredBlock[];
    created_at?: string;
    original?: OriginalAnswer;
  }): void;
  addEvent(data: ChatEventData): void;
  takeSteered(): Pick<Question, "text" | "userId">[];
  delegate(work: HandedWork): Promise<string>;
}

export interface RunningTurn extends Turn {
  /** Events that tell somebody who comes in the middle what is being written. */
  retell(): ChatStreamEvent[];
  /** Ends the turn at once. What was written so far stays in the chat, unless it is to be forgotten. */
  stop(options?: { forget: boolean }): void;
}

/** A script writes about so many pieces a second, each a word or a stretch of a tool's input. */
const PIECES_A_SECOND = 50;
const INPUT_PIECE = /[\s\S]{1,24}/g;
/** Between words, with the space in front of the next one. */
const WORD_END = /(?<=\S)(?=\s)/;

export function createTurn(host: TurnHost, question: Question): RunningTurn {
  const ending = new AbortController();
  const { signal } = ending;
  const { store, clock, trialDesk } = host.service;
  const openCalls = new Map<string, string>();
  /** The output of running calls, each in a message that goes with the call's result. */
  const running = new Map<string, Reply>();
  /** Everybody who had a say, whoever spoke last at the end. */
  const askers = new Set(question.saidBy);
  const hear = (userId: string) => {
    askers.delete(userId);
    askers.add(userId);
  };
  hear(question.userId);
  const lastAsker = () => [...askers].at(-1) ?? question.userId;
  let reply: Reply | undefined;

  const tell = (event: ChatStreamEvent) => {
    signal.throwIfAborted();
    host.tell(event);
  };
  const newReply = () => createReply(host.nextTime(), host.tell);
  const drop = (written: Reply | undefined) => {
    written?.end();
    if (written) host.tell({ event: "message_aborted", data: { message_id: written.id } });
  };
  const pause = async (ms: number, waitingOn?: string) => {
    if (waitingOn) host.tell(working(waitingOn));
    await wait(ms / trialDesk.read().assistant_speed, undefined, { signal });
    if (waitingOn) host.tell(working());
  };
  const write = async (block: FinalBlock, pieces: readonly string[]) => {
    const part = turn.begin(block);
    for (const piece of pieces) {
      await pause(1000 / PIECES_A_SECOND);
      part.grow(piece);
    }
    part.end();
  };
  const commit = (original?: OriginalAnswer) => {
    const written = reply;
    reply = undefined;
    const content = written?.end() ?? [];
    if (written && content.length > 0) {
      const { id, createdAt: created_at } = written;
      host.addMessage({ id, role: "assistant", content, created_at, ...(original && { original }) });
      for (const block of content) if (block.type === "tool_use") openCalls.set(block.id, block.name);
    } else {
      drop(written);
    }
    // A message with words in it looks like the last one of the turn.
    host.tell(working());
  };
  const addResults = (results: readonly ToolResult[]) => {
    const stopMs = clock.now();
    host.addMessage({ role: "tool", content: results.map((result) => resultBlock(result, stopMs)) });
    for (const { callId } of results) {
      openCalls.delete(callId);
      drop(running.get(callId));
      running.delete(callId);
    }
  };

  const turn: RunningTurn = {
    id: createId("turn"),
    signal,
    service: host.service,
    question,
    commands: host.commands,
    chat: host.chat,
    asker() {
      const person = people(store).get(lastAsker());
      if (person?.status !== "active") return undefined;
      return readerInChat(store, host.chat(), person, {
        speakers: askers,
        asksForNotes: question.asksForNotes,
      });
    },
    begin(block) {
      signal.throwIfAborted();
      reply ??= newReply();
      const part = reply.begin(block);
      return {
        grow(text) {
          signal.throwIfAborted();
          part.grow(text);
        },
        end(known) {
          signal.throwIfAborted();
          part.end({ stopMs: clock.now(), ...known });
        },
      };
    },
    think: (text) => write({ type: "thinking", thinking: "" }, text.split(WORD_END)),
    say: (text, citations) =>
      write({ type: "text", text: "", ...(citations && { citations }) }, text.split(WORD_END)),
    async call(name, input) {
      const id = createId("call");
      await write({ type: "tool_use", id, name, input }, JSON.stringify(input).match(INPUT_PIECE) ?? []);
      return id;
    },
    showRunning(callId, entry) {
      signal.throwIfAborted();
      const shown = running.get(callId) ?? newReply();
      running.set(callId, shown);
      shown.showResult(callId, entry);
    },
    commit,
    takeBack() {
      drop(reply);
      reply = undefined;
    },
    async finish(...results) {
      signal.throwIfAborted();
      if (reply) commit();
      addResults(results);
    },
    takeSteered: () =>
      host.takeSteered().map(({ text, userId }) => {
        hear(userId);
        return text;
      }),
    isOfOnePerson: () => askers.size === 1,
    mayWrite: () =>
      !signal.aborted && [...askers].every((id) => canWriteFor(store, people(store).get(id), host.chat())),
    report(data) {
      signal.throwIfAborted();
      host.addEvent(data);
    },
    tell,
    pause,
    delegate: (instructions, onStart) =>
      host.delegate({ userId: lastAsker(), saidBy: [...askers], instructions, onStart, signal }),
    retell: () => [reply, ...running.values()].flatMap((written) => written?.retell() ?? []),
    stop({ forget } = { forget: false }) {
      if (signal.aborted) return;
      if (forget) {
        for (const written of [reply, ...running.values()]) drop(written);
      } else {
        if (reply) commit();
        const output = "Interrupted by the user";
        const cut = [...openCalls].map(([callId, name]) => ({ callId, name, output, isError: true }));
        if (cut.length > 0) addResults(cut);
      }
      reply = undefined;
      ending.abort();
    },
  };
  return turn;
}

export function working(waitingOn?: string): ChatStreamEvent {
  const waiting_on = waitingOn ? { label: waitingOn } : null;
  return { event: "chat_status", data: { status: "running", waiting_on } };
}

export function resultBlock(
  { callId, name, output, isError = false }: ToolResult,
  stopMs: number,
): ChatToolResultBlock {
  const content = typeof output === "string" ? [{ type: "text" as const, text: output }] : [...output];
  return { type: "tool_result", tool_use_id: callId, name, content, is_error: isError, stop_ms: stopMs };
}
