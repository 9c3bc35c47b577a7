import type { ChatStreamEvent } from "@/api/types";
import { MINUTE_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import { mentionsAssistant } from "@/shared/mentions/mention-tokens";
import type { ServiceContext } from "../context";
import { type StoredBlock, textOf } from "../records/chat-log";
import { type ChatRecord, chats } from "../records/chats";
import type { Person } from "../records/people";
import type { QueuedMessageRecord } from "../records/queued-messages";
import type { EventStream } from "../streams/event-stream";
import { type Commands, createCommands } from "./commands";
import { createFollowers } from "./followers";
import { type Since, sendSince } from "./history";
import { createLog, type Log } from "./log";
import { createProgress } from "./progress";
import { createQueue, type Queue } from "./queue";
import { working } from "./turn";
import { createTurns } from "./turns";

/** Windows are asked to connect anew after so long, as by a service that moves its work between machines. */
const SOFT_RESET_MS = 4 * MINUTE_MS;

interface PostOptions {
  /** The person sent it from a client of theirs: what works for them posts for them, too. */
  readonly isInPerson?: boolean;
  /** Who else has a say in what is asked. */
  readonly saidBy?: readonly string[];
  readonly steer?: boolean | undefined;
  readonly idempotencyKey?: string | undefined;
  readonly model?: string | null | undefined;
  readonly mode?: string | null | undefined;
}

/** A chat in which somebody reads or writes: its followers, its queue and the assistant's turn. */
export interface Conversation {
  readonly log: Log;
  readonly queue: Queue;
  readonly commands: Commands;
  /** Tells a window what it doesn't know yet and then everything that happens. Answers what ends it. */
  follow(reader: Person, stream: EventStream, since: Since): () => void;
  /** Without content the last question is answered anew. */
  post(person: Person, content: readonly StoredBlock[], options?: PostOptions): void;
  /** Puts a waiting message into the chat now. With `interrupt` the assistant turns to it at once. */
  sendNow(message: QueuedMessageRecord, person: Person, options: { interrupt: boolean }): void;
  /** Stops the assistant. What waits goes on after the next message. */
  interrupt(person: Person): void;
  /** Like an interrupt, but nothing stays of the turn. */
  forgetTurn(): void;
  /** Settles when the assistant has nothing more to do. */
  idle(): Promise<void>;
  /** Nobody follows it, and nothing happens in it: the records hold all there is to know. */
  isResting(): boolean;
  /** Stops everything and ends the streams, after one last event. */
  close(last?: ChatStreamEvent): void;
}

export function openConversation(service: ServiceContext, chat: ChatRecord): Conversation {
  const open = service.conversations.get(chat.id);
  if (open) return open;
  // Whoever asked for one of these has done so in a request that is over.
  for (const [id, other] of service.conversations) if (other.isResting()) service.conversations.delete(id);
  const conversation = createConversation(service, chat.id);
  service.conversations.set(chat.id, conversation);
  return conversation;
}

function createConversation(service: ServiceContext, chatId: string): Conversation {
  const followers = createFollowers(service);
  const log = createLog(service, chatId, followers);
  const queue = createQueue(service, chatId, followers, log, () => turns.isWorking());
  const commands = createCommands();
  const progress = createProgress(service, chatId);
  const turns = createTurns(service, {
    chatId,
    tell: followers.tell,
    log,
    queue,
    commands,
    progress,
    openChat: (chat) => openConversation(service, chat),
  });
  const endHalt = () => {
    if (!progress.isHalted()) return;
    progress.setHalted(false);
    followers.tell(progress.news());
  };
  const halt = () => {
    progress.setHalted(true);
    turns.rest();
  };
  if (progress.wasCutOff()) turns.pickUp();

  return {
    log,
    queue,
    commands,
    follow(reader, stream, since) {
      const endHistory = sendSince(service, chatId, stream, since);
      queue.sendHistory(reader, stream);
      stream.send(progress.news());
      stream.send(turns.status());
      endHistory();
      turns.retell().forEach(stream.send);
      const failure = since.withFailure && progress.failure();
      if (failure) stream.send({ event: "error", data: failure });
      const leave = followers.add(reader, stream);
      const reset = setTimeout(() => stream.send({ event: "soft_reset", data: {} }), SOFT_RESET_MS);
      return () => {
        clearTimeout(reset);
        leave();
      };
    },
    post(person, content, options = {}) {
      const { steer = false, isInPerson = false, saidBy = [], idempotencyKey, model, mode } = options;
      const now = service.clock.iso();
      const isComment = chats(service.store).get(chatId)?.purpose === "comment_thread";
      const message: QueuedMessageRecord = {
        id: createId("queued"),
        chat_id: chatId,
        user_id: person.id,
        said_by: saidBy,
        content,
        run_policy: steer && turns.isWorking() ? "steer" : "queue",
        // People talk among themselves in comments, until they call the assistant.
        is_for_assistant: !isComment || mentionsAssistant(textOf(content)),
        response_skipped: false,
        is_in_person: isInPerson,
        model,
        mode,
        idempotency_key: idempotencyKey,
        created_at: now,
        updated_at: now,
      };
      queue.put(message);
      if (turns.isWorking()) return;
      // It goes before what an interrupt has left waiting.
      endHalt();
      turns.answer(message);
    },
    sendNow(message, person, { interrupt }) {
      if (turns.isWorking() && interrupt) turns.interrupt(person);
      if (turns.isWorking()) {
        queue.deliver(message);
        followers.tell(working());
        return;
      }
      endHalt();
      turns.answer(message);
    },
    interrupt(person) {
      if (!turns.isWorking()) return turns.rest();
      turns.interrupt(person);
      halt();
    },
    forgetTurn() {
      if (!turns.isWorking()) return;
      turns.forget();
      halt();
    },
    idle: turns.idle,
    isResting: () => followers.isEmpty() && !turns.isWorking() && !commands.areRunning(),
    close(last) {
      followers.closeAll(last);
      turns.close();
    },
  };
}
