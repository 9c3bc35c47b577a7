/*
 * Reckons in credits what the assistant's answers cost, in two directions. Writing,
 * `recordAnswerUsage` books one answer in the usage records; reading, `chatUsage` recomputes the
 * assistant's share from the stored chat entries and takes just the additional usage from those
 * records. Both price content through `answerCredits`, so a change there also alters what old
 * chats report, but not what was already booked.
 */
import type { ChatUsage, ExecutionUsage } from "@/api/types";
import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import type { Store } from "../store/store";
import { additionalUsage } from "./additional-usage";
import { runOf } from "./automation-runs";
import { canvases } from "./canvases";
import { entriesOf, isMessage, type MessageEntry, type StoredBlock } from "./chat-log";
import { type ChatRecord, chats, subagentChatsOf } from "./chats";
import { people } from "./people";
import { recordUsage, usageWithin } from "./usage";

/** The scripted assistant costs nothing: what it wrote stands for its work. */
const CHARACTERS_PER_CREDIT = 1_000;

/** What the assistant used in a chat and in those to which it handed work, by model, and what else was used there. */
export function chatUsage({ store, clock }: ServiceContext, chat: ChatRecord): ChatUsage {
  const all = withSubagents(store, chat);
  const byModel = new Map<string | null, ExecutionUsage[]>();
  for (const each of all) {
    const { id: chat_id, title } = each;
    for (const [model, credits] of creditsByModel(store, each)) {
      const execution = { chat_id, is_main_chat: chat_id === chat.id, title, credits };
      byModel.set(model, [...(byModel.get(model) ?? []), execution]);
    }
  }
  const models = [...byModel].map(([model, executions]) => ({ model, credits: sum(executions), executions }));
  const ids = new Set(all.map(({ id }) => id));
  const organizationId = canvases(store).get(chat.canvas_id)?.organization_id ?? "";
  const began = Date.parse(chat.created_at);
  // Rounded down to the full hour: a chat created at 10:42 is searched from 10:00. What other
  // chats used in that time drops out by `source_id` below.
  const period = { from: began - (began % HOUR_MS), to: clock.now() };
  const used = usageWithin(store, organizationId, period).filter(({ source_id }) => ids.has(source_id));
  const additional_usage = additionalUsage(used);
  return { session: { models, additional_usage, total_credits: sum([...models, ...additional_usage]) } };
}

function withSubagents(store: Store, chat: ChatRecord): ChatRecord[] {
  // Depth first, each chat before those it handed work to. The recursion relies on parent links
  // never forming a circle.
  return [chat, ...subagentChatsOf(store, chat.id).flatMap((subagent) => withSubagents(store, subagent))];
}

interface NewAnswer {
  readonly chatId: string;
  readonly askerId: string;
  readonly model: string | null;
  readonly content: readonly StoredBlock[];
}

/** Puts what a new answer cost on the bill of whoever asked for it. */
export function recordAnswerUsage(
  { store, clock }: Pick<ServiceContext, "store" | "clock">,
  { chatId, askerId, model, content }: NewAnswer,
): void {
  const chat = chats(store).get(chatId);
  const asker = people(store).get(askerId);
  // Either can be removed while the assistant still writes.
  if (!chat || !asker) return;
  const run = runOf(store, chat.canvas_id);
  recordUsage(store, {
    organization_id: asker.organization_id,
    user_id: asker.id,
    at: clock.now(),
    ...(run
      ? { category: "agents", source_id: run.automation_id, isCounted: true }
      : { category: "chats", source_id: chat.id }),
    canvas_id: chat.canvas_id,
    title: chat.title,
    model,
    credits: answerCredits(content),
  });
}

function creditsByModel(store: Store, chat: ChatRecord): Map<string | null, number> {
  const credits = new Map<string | null, number>();
  // The chat's model steps in only where an entry's is undefined; a stored null stays null and
  // gets a total of its own.
  for (const { content, model = chat.model } of entriesOf(store, chat.id)
    .filter(isMessage)
    .filter(isAnswer)) {
    credits.set(model, (credits.get(model) ?? 0) + answerCredits(content));
  }
  return credits;
}

function answerCredits(content: readonly StoredBlock[]): number {
  // Fractions are kept: content of 2,500 characters as JSON costs 2.5 credits, and an empty list
  // still 0.002 for its two brackets.
  return JSON.stringify(content).length / CHARACTERS_PER_CREDIT;
}

const isAnswer = ({ role }: MessageEntry) => role === "assistant";

/**
 * Credits may arrive as strings, which `+` would join instead of adding, hence `Number`. An empty
 * list gives 0.
 */
const sum = (usages: readonly { readonly credits: number | string }[]) =>
  usages.reduce((total, { credits }) => total + Number(credits), 0);
