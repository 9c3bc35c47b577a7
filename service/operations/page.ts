import type { PageInfo } from "@/api/types";
import type { StoredRecord } from "../store/store";

interface PageRequest {
  readonly size?: number;
  readonly after?: string;
}

/** No list answers more than this at once, whatever is asked for. */
const MAX_SIZE = 200;

/**
 * One page of a list. The cursor names the last record and its place, so that a record that went meanwhile
 * neither ends the list nor repeats it.
 */
export function page<T extends StoredRecord, Answer>(
  records: readonly T[],
  { size = 20, after }: PageRequest,
  answer: (record: T) => Answer,
): { data: Answer[]; page_info: PageInfo } {
  const start = after ? startAfter(records, after) : 0;
  const shown = records.slice(start, start + Math.min(Math.max(size, 1), MAX_SIZE));
  const end = start + shown.length;
  const last = shown.at(-1);
  return {
    data: shown.map(answer),
    page_info: { end_cursor: last ? cursor(end, last.id) : null, has_next_page: end < records.length },
  };
}

function cursor(end: number, id: string): string {
  return Buffer.from(`${end}:${id}`).toString("base64url");
}

function startAfter(records: readonly StoredRecord[], after: string): number {
  const [place = "", ...id] = Buffer.from(after, "base64url").toString().split(":");
  const found = records.findIndex((record) => record.id === id.join(":"));
  return found >= 0 ? found + 1 : Math.max(Number.parseInt(place, 10) - 1, 0) || 0;
}
