import type { ServiceContext } from "../context";
import { automationRuns } from "../records/automation-runs";
import { entriesOf, isMessage, textOf } from "../records/chat-log";
import { onRunEnd } from "./run-ends";

/** A line in a list; who wants to know more opens the run. */
const MAX_CHARACTERS = 200;
/** Enough for that, whatever the addresses in it. */
const READ_AHEAD = 2000;
const MARKS = /^[\s#>*+-]+|[*`]+/g;
const LINK = /\[([^\]]*)\]\([^)]*\)/g;

/** Writes down what runs say of themselves at their end, for lists of runs. Answers what ends it. */
export function watchRunMessages({ store }: ServiceContext): () => void {
  return onRunEnd(store, (run, end) => {
    if (end !== "answered") return;
    const answer = entriesOf(store, run.chat_id)
      .filter(isMessage)
      .findLast(({ role }) => role === "assistant");
    automationRuns(store).patch(run.id, { message: firstWords(textOf(answer?.content ?? [])) });
  });
}

/** The first line that says something, without its markdown. */
export function firstWords(text: string): string | null {
  const lines = text
    .split("\n")
    .map((line) => line.trimStart().slice(0, READ_AHEAD).replace(LINK, "$1").replace(MARKS, "").trim());
  return lines.find((line) => /\p{L}/u.test(line))?.slice(0, MAX_CHARACTERS) ?? null;
}
