import type { QueryFilters } from "@tanstack/react-query";
import type { ApiAnswer, ApiPath } from "./operations";
import type { ApiQueryPrefix } from "./query-keys";

/** What a change makes of cached answers. */
export interface CacheChange {
  readonly answers: QueryFilters;
  /**
   * Gives the answer with the change in it, or the same answer where there is nothing to change. It is called again
   * when a newer answer comes before the change is saved: it says how things are then, and never switches them over.
   */
  readonly update: (answer: unknown) => unknown;
}

/** The record under an answer's `data`, or one of the records there. */
type RecordOf<Path extends ApiPath<"get">> =
  ApiAnswer<"get", Path> extends { data: infer Data } ? ItemOf<NonNullable<Data>> : never;
type ItemOf<Data> = Data extends readonly (infer Item)[] ? Item : Data;

/**
 * Changes a record in all cached answers of a path: by itself, in lists and in lists that are read page by page.
 * @param update Null takes the record out of its lists.
 */
export function recordChange<Path extends ApiPath<"get">>(
  queryKey: ApiQueryPrefix<"get", Path>,
  id: string,
  update: (record: RecordOf<Path>) => RecordOf<Path> | null,
): CacheChange {
  const updateRecord = (record: unknown) => update(record as RecordOf<Path>);
  return { answers: { queryKey }, update: (answer) => updateIn(answer as Answer, id, updateRecord) };
}

interface Identified {
  readonly id?: unknown;
}

/** An answer with its record or records, or the pages of a list. */
interface Answer {
  readonly data?: Identified | readonly Identified[] | null;
  readonly pages?: readonly Answer[];
}

function updateIn(answer: Answer, id: string, update: (record: unknown) => unknown): Answer {
  if (answer.pages) {
    const pages = answer.pages.map((page) => updateIn(page, id, update));
    return pages.some((page, index) => page !== answer.pages?.[index]) ? { ...answer, pages } : answer;
  }
  const { data } = answer;
  if (isList(data)) {
    if (!data.some((record) => record.id === id)) return answer;
    const records = data.map((record) => (record.id === id ? update(record) : record));
    return { ...answer, data: records.filter((record) => record !== null) as Identified[] };
  }
  const next = data?.id === id ? update(data) : null;
  return next === null ? answer : { ...answer, data: next };
}

function isList(data: Answer["data"]): data is readonly Identified[] {
  return Array.isArray(data);
}
