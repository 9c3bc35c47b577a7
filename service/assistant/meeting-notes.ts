/** What stays of a talk, each part in the words that were spoken. */
export interface MeetingNotes {
  readonly points: readonly string[];
  readonly decisions: readonly string[];
  readonly tasks: readonly string[];
  readonly questions: readonly string[];
}

type Kind = "point" | "decision" | "task" | "question" | "nothing";

const MOST_OF_EACH = 6;
/** What is shorter says nothing without the talk around it. */
const FEWEST_WORDS = 4;
const FEWEST_WORDS_OF_POINT = 8;

const DECISION = /\b(agreed|decided|we said|let them)\b/i;
const TASK = /\b(I'll|I can|I need|my team can|we should|please|somebody has to)\b/i;

/** Takes notes by fixed rules. */
export function takeNotes(lines: readonly string[]): MeetingNotes {
  const sentences = [...new Set(lines.flatMap(sentencesIn))];
  const choose = (kind: Kind) => chooseSome(sentences.filter((sentence) => kindOf(sentence) === kind));
  return {
    points: choose("point"),
    decisions: choose("decision"),
    tasks: choose("task"),
    questions: choose("question"),
  };
}

export function notesText({ points, decisions, tasks, questions }: MeetingNotes): string {
  return [
    listText("", "- ", points),
    listText("### Decisions\n\n", "- ", decisions),
    listText("### Next steps\n\n", "- [ ] ", tasks),
    listText("### Open questions\n\n", "- ", questions),
  ]
    .filter(Boolean)
    .join("\n\n");
}

function sentencesIn(line: string): string[] {
  return line.split(/(?<=[.!?])\s+/).map((sentence) => sentence.trim());
}

function kindOf(sentence: string): Kind {
  const words = sentence.split(/\s+/).length;
  if (words < FEWEST_WORDS) return "nothing";
  if (sentence.endsWith("?")) return "question";
  if (DECISION.test(sentence)) return "decision";
  if (TASK.test(sentence)) return "task";
  return words < FEWEST_WORDS_OF_POINT ? "nothing" : "point";
}

/** From the whole talk, not only from its beginning. */
function chooseSome(sentences: readonly string[]): string[] {
  const step = Math.max(sentences.length / MOST_OF_EACH, 1);
  const count = Math.min(sentences.length, MOST_OF_EACH);
  return Array.from({ length: count }, (_, index) => sentences[Math.floor(index * step)] ?? "");
}

function listText(heading: string, mark: string, sentences: readonly string[]): string {
  if (sentences.length === 0) return "";
  return heading + sentences.map((sentence) => mark + plain(sentence)).join("\n");
}

/** Spoken words are neither markup nor mentions. */
function plain(sentence: string): string {
  return sentence.replaceAll(/[<>]/g, "").replaceAll(/[\\`*_[\]]/g, "\\$&");
}
