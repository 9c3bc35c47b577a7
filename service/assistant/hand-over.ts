import { ServiceError } from "../contract/service-error";
import { entriesOf, isMessage, type StoredBlock, textOf } from "../records/chat-log";
import { type ChatRecord, chats, newChat } from "../records/chats";
import { people } from "../records/people";
import type { Store } from "../store/store";
import type { Conversation } from "./conversation";

export interface HandedWork {
  /** The person for whom the work is done. */
  readonly userId: string;
  /** Everybody who had a say until then. */
  readonly saidBy: readonly string[];
  readonly instructions: string;
  readonly onStart: (chatId: string) => void;
  readonly signal: AbortSignal;
}

interface Work extends HandedWork {
  /** The chat that hands the work over. */
  readonly from: ChatRecord;
  /** The model that does it; null where the settings decide. */
  readonly model: string | null;
  readonly createdAt: string;
}

/**
 * Lets a subagent do a part of the work in a chat of its own, which only the user may read. Answers what it said last.
 */
export async function handOver(
  store: Store,
  open: (chat: ChatRecord) => Conversation,
  work: Work,
): Promise<string> {
  const { from, signal } = work;
  const person = people(store).get(work.userId);
  if (!person) return "";
  const chat = newChat({
    canvas_id: from.canvas_id,
    mode: from.mode,
    model: work.model,
    parent_chat_id: from.id,
    creator_id: person.id,
    created_at: work.createdAt,
  });
  const subagent = open(chats(store).put(chat));
  subagent.post(person, [{ type: "text", text: work.instructions }], { saidBy: work.saidBy });
  work.onStart(chat.id);

  const stop = () => subagent.interrupt(person);
  signal.addEventListener("abort", stop);
  await subagent.idle();
  signal.removeEventListener("abort", stop);
  signal.throwIfAborted();
  const words = lastWords(store, chat.id);
  if (!words) throw new ServiceError(502, "The subagent ended without an answer.");
  return words;
}

function lastWords(store: Store, chatId: string): string {
  const answers = entriesOf(store, chatId)
    .filter(isMessage)
    .filter(({ role }) => role === "assistant");
  return answers.map(({ content }) => resultIn(content) || textOf(content).trim()).findLast(Boolean) ?? "";
}

/** The result that a subagent hands back with the call that ends its work. */
function resultIn(content: readonly StoredBlock[]): string {
  const call = content.find((block) => block.type === "tool_use" && block.name === "complete_task");
  return call?.type === "tool_use" && typeof call.input.result === "string" ? call.input.result : "";
}
