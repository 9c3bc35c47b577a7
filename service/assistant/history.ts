import type { ServiceContext } from "../context";
import { type ChatEntry, entriesOf } from "../records/chat-log";
import type { EventStream } from "../streams/event-stream";
import { historyNews, liveNews } from "./log-news";

/** Entries of a page of history when the client doesn't say. */
const PAGE_SIZE = 100;
const MAX_PAGE_SIZE = 1000;
/** Characters of a page, unless its only entry has more: a chat full of pasted logs opens like any other. */
const LONGEST_PAGE = 500_000;

export interface Since {
  /** The last entry that the client has; without it the newest page of history is sent. */
  readonly after?: string | undefined;
  readonly limit?: number | undefined;
  /** Whether the client wants to know why the last answer failed. */
  readonly withFailure?: boolean | undefined;
}

/** Sends what a client doesn't know of the chat, and answers what ends it. */
export function sendSince(
  service: ServiceContext,
  chatId: string,
  stream: EventStream,
  { after, limit }: Since,
): () => void {
  const entries = entriesOf(service.store, chatId);
  const known = after ? entries.findIndex(({ id }) => id === after) : -1;
  // The entry may have been dropped meanwhile, or more has come than is told at once: then everything is told again.
  if (known < 0 || startOfPage(entries, MAX_PAGE_SIZE) > known + 1) {
    return sendHistory(service, chatId, stream, { limit });
  }
  for (const entry of entries.slice(known + 1)) stream.send({ ...liveNews(service, entry), id: entry.id });
  return () => {};
}

/** Sends a page of history, its oldest entry first. It ends with the place before which the next page lies. */
export function sendHistory(
  service: ServiceContext,
  chatId: string,
  stream: EventStream,
  { before, limit = PAGE_SIZE }: { before?: string | undefined; limit?: number | undefined },
): () => void {
  const entries = entriesOf(service.store, chatId).filter((entry) => entry.kind !== "removal");
  const found = before ? entries.findIndex(({ id }) => id === before) : -1;
  const end = found < 0 ? entries.length : found;
  const start = startOfPage(entries, limit, end);
  const page = entries.slice(start, end);
  for (const entry of page) stream.send({ ...historyNews(service, entry), id: entry.id });
  const cursor = start > 0 ? (page[0]?.id ?? null) : null;
  return () => stream.send({ event: "history_end", data: { cursor } });
}

/** Where a page begins that ends with the newest entry, or before another one. */
export function startOfPage(entries: readonly ChatEntry[], limit: number, end = entries.length): number {
  const first = Math.max(0, end - Math.min(Math.max(limit, 1), MAX_PAGE_SIZE));
  let start = end;
  for (let length = 0; start > first && length < LONGEST_PAGE; start--) {
    length += JSON.stringify(entries[start - 1]).length;
  }
  return start;
}
