import type { ChatStreamErrorData, ChatStreamEvent } from "@/api/types";
import type { ServiceContext } from "../context";
import { entriesOf, isMessage, type StoredBlock, textOf } from "../records/chat-log";
import { recordAnswerUsage } from "../records/chat-usage";
import { type ChatRecord, chats } from "../records/chats";
import type { Person } from "../records/people";
import { type QueuedMessageRecord, willRunAssistant } from "../records/queued-messages";
import type { Commands } from "./commands";
import type { Conversation } from "./conversation";
import { handOver } from "./hand-over";
import type { Log } from "./log";
import { answerWithModel } from "./model/answer-with-model";
import { type ChosenModel, chooseModel } from "./model/choose-model";
import { TurnFailure } from "./model/turn-failure";
import type { Progress, TurnEnd } from "./progress";
import type { Queue } from "./queue";
import { awaitLastWords, hasWordsToNote, markNoted } from "./recorded-meeting";
import { answerQuestion } from "./scripts";
import { tellNotesReady } from "./tell-notes-ready";
import { nameAfterQuestion } from "./titles";
import { createTurn, type Question, type RunningTurn, resultBlock, working } from "./turn";

const IDLE: ChatStreamEvent = { event: "chat_status", data: { status: "idle", waiting_on: null } };

/** The assistant's turns in a chat, one after the other. */
export interface Turns {
  isWorking(): boolean;
  /** Puts a message into the chat and lets the assistant answer it; then the queue goes on. */
  answer(message: QueuedMessageRecord): void;
  /** Answers a question anew that was cut off. */
  pickUp(): void;
  /** Ends the running turn where it is. */
  interrupt(person: Person): void;
  /** Ends the turn as if it had never begun. */
  forget(): void;
  /** Tells everybody what holds while nothing happens. */
  rest(): void;
  status(): ChatStreamEvent;
  /** The events that tell somebody who comes in the middle of an answer what was written so far. */
  retell(): ChatStreamEvent[];
  /** Settles when there is nothing more to answer. */
  idle(): Promise<void>;
  /** Stops without a word: the chat or the service ends. */
  close(): void;
}

interface Place {
  readonly chatId: string;
  readonly tell: (event: ChatStreamEvent) => void;
  readonly log: Log;
  readonly queue: Queue;
  readonly commands: Commands;
  readonly progress: Progress;
  readonly openChat: (chat: ChatRecord) => Conversation;
}

export function createTurns(service: ServiceContext, place: Place): Turns {
  const { chatId, tell, log, queue, progress } = place;
  let turn: RunningTurn | undefined;
  /** The model that answers in this turn. */
  let model: ChosenModel | undefined;
  let turnEnd: Promise<void> | undefined;

  const start = (question: Question) => {
    turn = createTurn(
      turnHost(service, place, question, () => model),
      question,
    );
    const { userId, saidBy, model: asked, mode } = question;
    progress.beginTurn({ speakers: [...saidBy, userId], model: asked, mode });
    tell(working());
    queue.retell();
    turnEnd = play(turn);
  };

  const play = async (started: RunningTurn) => {
    let failure: ChatStreamErrorData | undefined;
    try {
      nameAfterQuestion(started);
      await letAnswer(started);
    } catch (error) {
      // Whoever stopped the turn has told everybody.
      if (started.signal.aborted) return;
      failure = failureAnswer(error);
      tell({ event: "error", data: failure });
    }
    end(failure ? "failed" : "answered", failure);
    goOn();
  };

  const letAnswer = async (started: RunningTurn) => {
    const asker = started.asker();
    if (!asker) return;
    model = chooseModel(service, { chat: started.chat(), asker, asked: started.question.model });
    const { own } = model;
    if (started.question.asksForNotes) await awaitLastWords(started);
    await (own ? answerWithModel(started, own) : answerQuestion(started));
  };

  const failureAnswer = (error: unknown) => {
    if (error instanceof TurnFailure) return { message: error.message, code: error.code };
    console.error(`The assistant failed in ${chatId}`, error);
    return { message: "Sorry, something went wrong. Please try again.", code: null };
  };

  const end = (how: TurnEnd, failure?: ChatStreamErrorData) => {
    const wasAskedForNotes = how === "answered" && turn?.question.asksForNotes === true;
    const askerId = turn?.question.userId;
    if (turn) service.desktopRequests.endRun(turn.id);
    turn = undefined;
    progress.endTurn(how, failure);
    const chat = chats(service.store).get(chatId);
    const isNoted = wasAskedForNotes && chat !== undefined && hasWordsToNote(service.store, chat.canvas_id);
    if (chat) service.keepCanvasVersion(chat.canvas_id, chatId);
    if (isNoted) {
      markNoted(service.store, chat.canvas_id);
      if (askerId) tellNotesReady(service, chat.canvas_id, askerId);
    }
    tell({ event: "turn_end", data: isNoted ? { recording_processing_finished: true } : {} });
  };

  const goOn = () => {
    const next = !progress.isHalted() && queue.list()[0];
    if (next) answer(next);
    else rest();
  };

  const rest = () => {
    queue.retell();
    // Hearing of waiting messages ends a halt for the windows, so they must hear of it last.
    tell(progress.news());
    tell(IDLE);
  };

  const answer = (message: QueuedMessageRecord) => {
    queue.deliver(message);
    if (!willRunAssistant(message)) return goOn();
    const isRepeated = message.content.length === 0;
    const asked = isRepeated ? lastQuestion() : message;
    const { user_id: userId, model, mode } = message;
    const saidBy = [...(asked?.said_by ?? []), ...(asked?.user_id ? [asked.user_id] : [])];
    const content = asked?.content ?? [];
    const isInPerson = message.is_in_person && !content.some(({ type }) => type === "run_workflow");
    start({ ...questionIn(content), userId, saidBy, model, mode, isRepeated, isInPerson });
  };

  const lastQuestion = () =>
    entriesOf(service.store, chatId)
      .filter(isMessage)
      .findLast(({ role }) => role === "user");

  return {
    isWorking: () => turn !== undefined,
    answer,
    pickUp() {
      closeCutCalls(service, place);
      const asked = lastQuestion();
      if (!asked?.user_id) return;
      const { speakers, model, mode } = progress.asked() ?? { speakers: [asked.user_id] };
      const userId = speakers.at(-1) ?? asked.user_id;
      start({ ...questionIn(asked.content), userId, saidBy: speakers, model, mode, isRepeated: true });
      // The turn that was cut off may have left the control of a desktop to the chat.
      if (turn) service.desktopRequests.beginRun({ runId: turn.id, chatId, userId });
    },
    interrupt(person) {
      turn?.stop();
      log.addEvent({ type: "interrupt" }, person.id);
      end("stopped");
    },
    forget() {
      turn?.stop({ forget: true });
      end("stopped");
    },
    rest,
    status: () => (turn ? working() : IDLE),
    retell: () => turn?.retell() ?? [],
    idle: async () => {
      while (turn) await turnEnd;
    },
    close() {
      turn?.stop({ forget: true });
      if (turn) service.desktopRequests.endRun(turn.id);
      turn = undefined;
    },
  };
}

/** The words of somebody's message or, where an automation runs or is set up, its instructions. */
function questionIn(
  content: readonly StoredBlock[],
): Pick<Question, "text" | "asksForNotes" | "setsUpAutomation"> {
  const run = content.find((block) => block.type === "run_workflow");
  const setup = content.find((block) => block.type === "bootstrap_agent");
  const asksForNotes = isAboutRecording(content);
  return {
    text:
      textOf(content) ||
      (run?.prompt_context ?? setup?.instructions ?? (asksForNotes ? "Meeting notes" : "")),
    asksForNotes,
    setsUpAutomation: setup !== undefined,
  };
}

function isAboutRecording(content: readonly StoredBlock[]): boolean {
  return content.some((block) => block.type === "process_recording");
}

/** No call stays open when the service was cut off in the middle of it. */
function closeCutCalls({ store, clock }: ServiceContext, { chatId, log }: Place): void {
  const blocks = entriesOf(store, chatId).flatMap((entry) => (isMessage(entry) ? entry.content : []));
  const ended = new Set(blocks.flatMap((block) => (block.type === "tool_result" ? block.tool_use_id : [])));
  const content = blocks.flatMap((block): StoredBlock[] => {
    if (block.type !== "tool_use" || ended.has(block.id)) return [];
    const output = "Cut off by a restart. It may have done its work, or a part of it.";
    return [resultBlock({ callId: block.id, name: block.name, output, isError: true }, clock.now())];
  });
  if (content.length > 0) log.addMessage({ role: "tool", content });
}

function turnHost(
  service: ServiceContext,
  place: Place,
  question: Question,
  chosenModel: () => ChosenModel | undefined,
): Parameters<typeof createTurn>[0] {
  const { chatId, tell, log, queue, commands, progress, openChat } = place;
  const chat = () => {
    const record = chats(service.store).get(chatId);
    if (!record) throw new Error(`${chatId} is gone`);
    return record;
  };
  return {
    service,
    commands,
    chat,
    tell,
    nextTime: log.nextTime,
    addMessage(message) {
      const model = chosenModel()?.value;
      if (message.role !== "assistant" || !model) return void log.addMessage(message);
      log.addMessage({ ...message, model });
      recordAnswerUsage(service, { chatId, askerId: question.userId, model, content: message.content });
    },
    addEvent: log.addEvent,
    takeSteered() {
      // The notes of a meeting are worth a turn of their own.
      const steered = queue
        .list()
        .filter((message) => message.run_policy === "steer" && !isAboutRecording(message.content));
      steered.forEach(queue.deliver);
      return steered.map(({ content, user_id: userId }) => {
        progress.addSpeaker(userId);
        return { text: textOf(content), userId };
      });
    },
    delegate: (work) =>
      handOver(service.store, openChat, {
        ...work,
        from: chat(),
        model: chosenModel()?.own?.id ?? null,
        createdAt: log.nextTime(),
      }),
  };
}
