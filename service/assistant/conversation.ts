import type { ChatStreamEvent } from "@/api/types";
import { createId } from "@/shared/identifiers";
import { mentionsAssistant } from "@/shared/mentions/mention-tokens";
import type { ServiceContext } from "../context";
import { entriesOf, isMessage, type StoredBlock } from "../records/chat-log";
import { type ChatRecord, chats, newChat } from "../records/chats";
import { type Person, people } from "../records/people";
import { type QueuedMessageRecord, willRunAssistant } from "../records/queued-messages";
import type { Session } from "../sessions/sessions";
import { collection, type StoredRecord } from "../store/store";
import type { EventStream } from "../streams/event-stream";
import { type Commands, createCommands } from "./commands";
import { createFollowers } from "./followers";
import { type Since, sendSince } from "./history";
import { createLog, type Log } from "./log";
import { createQueue, type Queue } from "./queue";
import { answerQuestion } from "./scripts";
import { nameAfterQuestion } from "./titles";
import { createTurn, type Question, type RunningTurn, working } from "./turn";

/** Windows are asked to connect anew after so long, as by a service that moves its work between machines. */
const SOFT_RESET_MS = 4 * 60_000;

const IDLE: ChatStreamEvent = { event: "chat_status", data: { status: "idle", waiting_on: null } };

/** A chat in which somebody reads or writes: its followers, its queue and the assistant's turn. */
export interface Conversation {
  readonly log: Log;
  readonly queue: Queue;
  readonly commands: Commands;
  /** Tells a window what it doesn't know yet and then everything that happens. Answers what ends it. */
  follow(session: Session, reader: Person, stream: EventStream, since: Since): () => void;
  /** Without content the last question is answered anew. */
  post(person: Person, content: readonly StoredBlock[], options?: { steer?: boolean }): void;
  /** Puts a waiting message into the chat now. With `interrupt` the assistant turns to it at once. */
  sendNow(message: QueuedMessageRecord, person: Person, options?: { interrupt: boolean }): void;
  interrupt(person: Person): void;
  /** Ends the turn as if it had never begun. What waits goes on with the next message. */
  forgetTurn(): void;
  /** Settles when the assistant has nothing more to do. */
  idle(): Promise<void>;
  /** Stops everything and ends the streams, after one last event. */
  close(last?: ChatStreamEvent): void;
}

interface ConversationState extends StoredRecord {
  /** Since when an interrupt holds back the queue. */
  readonly halted_at: string | null;
  /** Somebody waits for an answer. Still true after the service was cut off in the middle of one. */
  readonly is_working: boolean;
}

export const conversationStates = collection<ConversationState>("conversation-states");

export function openConversation(service: ServiceContext, chat: ChatRecord): Conversation {
  const open = service.conversations.get(chat.id);
  if (open) return open;
  const conversation = createConversation(service, chat.id);
  service.conversations.set(chat.id, conversation);
  return conversation;
}

function createConversation(service: ServiceContext, chatId: string): Conversation {
  const { store, clock } = service;
  let turn: RunningTurn | undefined;
  let turnEnd: Promise<void> | undefined;

  const followers = createFollowers(service, chatId);
  const { tell } = followers;
  const log = createLog(service, chatId, followers);
  const commands = createCommands();
  const queue = createQueue(service, chatId, followers, log, () => turn !== undefined);

  const chat = () => {
    const record = chats(store).get(chatId);
    if (!record) throw new Error(`${chatId} is gone`);
    return record;
  };
  const state = () =>
    conversationStates(store).get(chatId) ?? { id: chatId, halted_at: null, is_working: false };
  const setState = (changes: Partial<ConversationState>) =>
    conversationStates(store).put({ ...state(), ...changes });
  const queueState = (): ChatStreamEvent => ({
    event: "chat_queue_state",
    data: { halted_at: state().halted_at },
  });
  const endHalt = () => {
    if (state().halted_at === null) return;
    setState({ halted_at: null });
    tell(queueState());
  };

  const startTurn = (question: Question) => {
    const started = createTurn(
      {
        service,
        commands,
        chat,
        nextTime: log.nextTime,
        tell,
        addMessage: log.addMessage,
        addEvent: log.addEvent,
        takeSteered() {
          const steered = queue.list().filter((message) => message.run_policy === "steer");
          steered.forEach(queue.deliver);
          return steered.map(({ content }) => textOf(content));
        },
        delegate: (instructions, onStart, signal) => handOver(instructions, question.userId, onStart, signal),
      },
      question,
    );
    turn = started;
    setState({ is_working: true });
    tell(working());
    queue.retell();
    turnEnd = play(started);
  };

  const play = async (started: RunningTurn) => {
    try {
      nameAfterQuestion(started);
      await answerQuestion(started);
    } catch (error) {
      // Whoever stopped the turn has told everybody.
      if (started.signal.aborted) return;
      console.error(`The assistant failed in ${chatId}`, error);
      const message = "Sorry, something went wrong. Please try again.";
      tell({ event: "error", data: { message, code: null } });
    }
    endTurn();
    goOn();
  };

  const handOver = async (
    instructions: string,
    userId: string,
    onStart: (chatId: string) => void,
    signal: AbortSignal,
  ) => {
    const person = people(store).get(userId);
    if (!person) return;
    const { canvas_id, mode } = chat();
    const place = { canvas_id, mode, parent_chat_id: chatId };
    const subagentChat = newChat({ ...place, creator_id: userId, created_at: log.nextTime() });
    const subagent = openConversation(service, chats(store).put(subagentChat));
    subagent.post(person, [{ type: "text", text: instructions }]);
    onStart(subagentChat.id);
    const stop = () => subagent.interrupt(person);
    signal.addEventListener("abort", stop);
    await subagent.idle();
    signal.removeEventListener("abort", stop);
    signal.throwIfAborted();
  };

  const endTurn = () => {
    turn = undefined;
    setState({ is_working: false });
    tell({ event: "turn_end", data: {} });
  };

  const rest = () => {
    queue.retell();
    // Hearing of waiting messages ends a halt for the windows, so they must hear of it last.
    tell(queueState());
    tell(IDLE);
  };

  const goOn = () => {
    const next = state().halted_at === null && queue.list()[0];
    if (next) send(next);
    else rest();
  };

  const send = (message: QueuedMessageRecord) => {
    queue.deliver(message);
    if (!willRunAssistant(message)) return goOn();
    const isRepeated = message.content.length === 0;
    const asked = isRepeated ? lastQuestion() : message;
    startTurn({ text: textOf(asked?.content ?? []), userId: message.user_id, isRepeated });
  };

  const lastQuestion = () =>
    entriesOf(store, chatId)
      .filter(isMessage)
      .findLast(({ role }) => role === "user");

  const cut = (person: Person) => {
    turn?.stop();
    log.addEvent({ type: "interrupt" }, person.id);
    endTurn();
  };

  const cutOff = state().is_working ? lastQuestion() : undefined;
  if (cutOff?.user_id) {
    startTurn({ text: textOf(cutOff.content), userId: cutOff.user_id, isRepeated: true });
  }

  return {
    log,
    queue,
    commands,
    follow(session, reader, stream, since) {
      const endHistory = sendSince(service, chatId, stream, since);
      queue.sendHistory(reader, stream);
      stream.send(queueState());
      stream.send(turn ? working() : IDLE);
      endHistory();
      turn?.retell().forEach(stream.send);
      const leave = followers.add(session, stream);
      const reset = setTimeout(() => stream.send({ event: "soft_reset", data: {} }), SOFT_RESET_MS);
      return () => {
        clearTimeout(reset);
        leave();
      };
    },
    post(person, content, { steer = false } = {}) {
      const now = new Date(clock.now()).toISOString();
      const message: QueuedMessageRecord = {
        id: createId("queued"),
        chat_id: chatId,
        user_id: person.id,
        content,
        run_policy: steer && turn ? "steer" : "queue",
        // People talk among themselves in comments, until they call the assistant.
        is_for_assistant: chat().purpose === "default" || mentionsAssistant(textOf(content)),
        response_skipped: false,
        created_at: now,
        updated_at: now,
      };
      queue.put(message);
      if (turn) return;
      // It goes before what an interrupt has left waiting.
      endHalt();
      send(message);
    },
    sendNow(message, person, { interrupt } = { interrupt: false }) {
      if (turn && interrupt) cut(person);
      if (turn) {
        queue.deliver(message);
        tell(working());
        return;
      }
      endHalt();
      send(message);
    },
    interrupt(person) {
      if (turn) {
        cut(person);
        setState({ halted_at: new Date(clock.now()).toISOString() });
      }
      rest();
    },
    forgetTurn() {
      if (!turn) return;
      turn.stop({ forget: true });
      endTurn();
      setState({ halted_at: new Date(clock.now()).toISOString() });
      rest();
    },
    idle: async () => {
      while (turn) await turnEnd;
    },
    close(last) {
      followers.closeAll(last);
      turn?.stop({ forget: true });
      turn = undefined;
    },
  };
}

function textOf(content: readonly StoredBlock[]): string {
  return content.flatMap((block) => (block.type === "text" ? block.text : [])).join("\n");
}
