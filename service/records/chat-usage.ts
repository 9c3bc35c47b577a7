import type { ChatUsage, ExecutionUsage } from "@/api/types";
import type { Store } from "../store/store";
import { entriesOf, isMessage, type MessageEntry } from "./chat-log";
import { type ChatRecord, subagentChatsOf } from "./chats";

/** The scripted assistant costs nothing: what it wrote stands for its work. */
const CHARACTERS_PER_CREDIT = 1_000;

/** What the assistant used in a chat and in those to which it handed work, by model. */
export function chatUsage(store: Store, chat: ChatRecord): ChatUsage {
  const byModel = new Map<string | null, ExecutionUsage[]>();
  for (const each of withSubagents(store, chat)) {
    const credits = creditsOf(store, each);
    if (credits === 0) continue;
    const { id: chat_id, model, title } = each;
    const execution = { chat_id, is_main_chat: chat_id === chat.id, title, credits };
    byModel.set(model, [...(byModel.get(model) ?? []), execution]);
  }
  const models = [...byModel].map(([model, executions]) => ({ model, credits: sum(executions), executions }));
  return { session: { models, additional_usage: [], total_credits: sum(models) } };
}

function withSubagents(store: Store, chat: ChatRecord): ChatRecord[] {
  return [chat, ...subagentChatsOf(store, chat.id).flatMap((subagent) => withSubagents(store, subagent))];
}

function creditsOf(store: Store, chat: ChatRecord): number {
  const answers = entriesOf(store, chat.id).filter(isMessage).filter(isAnswer);
  const characters = answers.reduce((total, { content }) => total + JSON.stringify(content).length, 0);
  return characters / CHARACTERS_PER_CREDIT;
}

const isAnswer = ({ role }: MessageEntry) => role === "assistant";

const sum = (usages: readonly { readonly credits: number | string }[]) =>
  usages.reduce((total, { credits }) => total + Number(credits), 0);
