import { progressRecords } from "../assistant/progress";
import type { ServiceContext } from "../context";
import { automationRuns, runOf } from "../records/automation-runs";
import { entriesOf, isMessage, textOf } from "../records/chat-log";
import { chats } from "../records/chats";

/** A line in a list; who wants to know more opens the run. */
const MAX_CHARACTERS = 200;
const MARKS = /^[\s#>*+-]+|[*`]+/g;
const LINK = /\[([^\]]*)\]\([^)]*\)/g;

/** Writes down what runs say of themselves at their end, for lists of runs. Answers what ends it. */
export function watchRunMessages({ store }: ServiceContext): () => void {
  return progressRecords(store).onChange((change) => {
    if (change.kind !== "put" || !change.previous?.is_working || change.record.is_working) return;
    const { id, turn_end } = change.record;
    const run = runOf(store, chats(store).get(id)?.canvas_id ?? "");
    if (run?.chat_id !== id || turn_end !== "answered") return;
    const answer = entriesOf(store, id)
      .filter(isMessage)
      .findLast(({ role }) => role === "assistant");
    automationRuns(store).patch(run.id, { message: firstWords(textOf(answer?.content ?? [])) });
  });
}

/** The first line that says something, without its markdown. */
export function firstWords(text: string): string | null {
  const lines = text.split("\n").map((line) => line.replace(LINK, "$1").replace(MARKS, "").trim());
  return lines.find((line) => /\p{L}/u.test(line))?.slice(0, MAX_CHARACTERS) ?? null;
}
