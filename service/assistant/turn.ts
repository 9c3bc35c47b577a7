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
import type { StoredBlock } from "../records/chat-log";
import type { ChatRecord } from "../records/chats";
import { people } from "../records/people";
import { canWriteFor } from "../rights/chats";
import type { Commands } from "./commands";
import { createReply, type Reply } from "./reply";

/** What the assistant was asked. */
export interface Question {
  readonly text: string;
  readonly userId: string;
  /** The same was asked before and is to be answered anew. */
  readonly isRepeated: boolean;
}

export interface ToolResult {
  readonly callId: string;
  readonly name: string;
  /** A text, or what the tool answered piece by piece. */
  readonly output: string | readonly ToolResultEntry[];
  readonly isError?: boolean;
}

/** What a script of the assistant works with. All that writes takes its time and fails once the turn is over. */
export interface Turn {
  readonly service: ServiceContext;
  readonly question: Question;
  readonly commands: Commands;
  /** Aborted when the turn is stopped. */
  readonly signal: AbortSignal;
  chat(): ChatRecord;
  think(text: string): Promise<void>;
  say(text: string, citations?: ChatCitation[]): Promise<void>;
  /** Calls a tool and answers the call's id. */
  call(name: string, input: Record<string, unknown>): Promise<string>;
  /** Shows a first result of the last call while it goes on. */
  showRunning(callId: string, entry: ToolResultEntry): void;
  /** Ends the message that is being written. */
  commit(): void;
  /** Ends calls with their results, and notes what was handed to the turn meanwhile. */
  finish(...results: ToolResult[]): Promise<void>;
  /** Whether everybody who had a say in this turn may change the canvas. */
  mayWrite(): boolean;
  /** Takes the messages that were handed to this turn into the chat and answers their texts. */
  takeSteered(): string[];
  report(data: ChatEventData): void;
  tell(event: ChatStreamEvent): void;
  pause(ms: number, waitingOn?: string): Promise<void>;
  /** Lets a new chat of its own answer, waits for it, and tells its last words. */
  delegate(instructions: string, onStart: (chatId: string) => void): Promise<string>;
}

/** What a turn needs of the chat in which it happens. */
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
  }): void;
  addEvent(data: ChatEventData): void;
  takeSteered(): Pick<Question, "text" | "userId">[];
  delegate(instructions: string, onStart: (chatId: string) => void, signal: AbortSignal): Promise<string>;
}

export interface RunningTurn extends Turn {
  /** Events that tell somebody who comes in the middle what is being written. */
  retell(): ChatStreamEvent[];
  /** Ends the turn at once. What was written so far stays in the chat, unless it is to be forgotten. */
  stop(options?: { forget: boolean }): void;
}

/** The assistant writes about so many pieces a second, each a word or a stretch of a tool's input. */
const PIECES_A_SECOND = 50;
const INPUT_PIECE = /[\s\S]{1,24}/g;
/** Between words, with the space in front of the next one. */
const WORD_END = /(?<=\S)(?=\s)/;

export function createTurn(host: TurnHost, question: Question): RunningTurn {
  const ending = new AbortController();
  const { signal } = ending;
  const openCalls = new Map<string, string>();
  const askers = new Set([question.userId]);
  let reply: Reply | undefined;

  const takeSteered = () =>
    host.takeSteered().map(({ text, userId }) => {
      askers.add(userId);
      return text;
    });
  const tellAll = (events: ChatStreamEvent[]) => events.forEach(host.tell);
  const writing = () => {
    reply ??= createReply(host.nextTime());
    return reply;
  };
  const pause = async (ms: number, waitingOn?: string) => {
    if (waitingOn) host.tell(working(waitingOn));
    await wait(ms / host.service.trialDesk.read().assistant_speed, undefined, { signal });
    if (waitingOn) host.tell(working());
  };
  const write = async (pieces: readonly string[]) => {
    for (const piece of pieces) {
      await pause(1000 / PIECES_A_SECOND);
      tellAll(writing().grow(piece));
    }
    tellAll(writing().close(host.service.clock.now()));
  };
  const commit = () => {
    const content = reply?.content() ?? [];
    if (reply && content.length === 0) {
      host.tell({ event: "message_aborted", data: { message_id: reply.id } });
    } else if (reply) {
      host.addMessage({ id: reply.id, role: "assistant", content, created_at: reply.createdAt });
    }
    reply = undefined;
    // A message with words in it looks like the last one of the turn.
    host.tell(working());
  };
  const addResults = (results: readonly ToolResult[]) => {
    const stopMs = host.service.clock.now();
    host.addMessage({ role: "tool", content: results.map((result) => resultBlock(result, stopMs)) });
    for (const { callId } of results) openCalls.delete(callId);
  };

  const turn: RunningTurn = {
    signal,
    service: host.service,
    question,
    commands: host.commands,
    chat: host.chat,
    async think(text) {
      tellAll(writing().open({ type: "thinking", thinking: "" }));
      await write(text.split(WORD_END));
    },
    async say(text, citations) {
      tellAll(writing().open({ type: "text", text: "", ...(citations && { citations }) }));
      await write(text.split(WORD_END));
    },
    async call(name, input) {
      const id = createId("call");
      tellAll(writing().open({ type: "tool_use", id, name, input }));
      await write(JSON.stringify(input).match(INPUT_PIECE) ?? []);
      openCalls.set(id, name);
      return id;
    },
    showRunning(callId, entry) {
      tellAll(writing().open({ type: "tool_result", tool_use_id: callId, content: [], isRunning: true }));
      tellAll(writing().addResult(entry));
    },
    commit,
    async finish(...results) {
      signal.throwIfAborted();
      if (reply) commit();
      addResults(results);
      for (const text of takeSteered()) {
        await turn.say(`Understood: “${text}”. I'll go on with that in mind.`);
        commit();
      }
    },
    takeSteered,
    mayWrite() {
      const { store } = host.service;
      return [...askers].every((id) => canWriteFor(store, people(store).get(id), host.chat()));
    },
    report(data) {
      signal.throwIfAborted();
      host.addEvent(data);
    },
    tell(event) {
      signal.throwIfAborted();
      host.tell(event);
    },
    pause,
    delegate: (instructions, onStart) => host.delegate(instructions, onStart, signal),
    retell: () => reply?.retell() ?? [],
    stop({ forget } = { forget: false }) {
      if (signal.aborted) return;
      const written = reply;
      if (forget) {
        if (written) host.tell({ event: "message_aborted", data: { message_id: written.id } });
      } else {
        if (written) commit();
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

function resultBlock(
  { callId, name, output, isError = false }: ToolResult,
  stopMs: number,
): ChatToolResultBlock {
  const content = typeof output === "string" ? [{ type: "text" as const, text: output }] : [...output];
  return { type: "tool_result", tool_use_id: callId, name, content, is_error: isError, stop_ms: stopMs };
}
