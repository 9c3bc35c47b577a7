/** The notes of a meeting, each in the words that were spoken. */
export interface MeetingNotes {
  readonly points: readonly string[];
  readonly decisions: readonly string[];
  readonly tasks: readonly string[];
  readonly questions: readonly string[];
}

type Kind = "point" | "decision" | "task" | "question" | "nothing";

const MOST_OF_EACH = 6;
/** A shorter sentence says nothing without the talk around it. */
const FEWEST_WORDS = 4;
/** Of a long talk only sentences with at least so many words become points. */
const FEWEST_WORDS_OF_POINT = 8;

const DECISION = /\b(agreed|decided|we said|let them)\b/i;
const TASK = /\b(I'll|I can|I need|my team can|we should|please|somebody has to)\b/i;

/** Sorts the sentences of a meeting into notes by their words, without a model. */
export function takeNotes(lines: readonly string[]): MeetingNotes {
  const sentences = withoutRepeats(lines.flatMap(sentencesIn));
  const ofKind = (kind: Kind) => sentences.filter((sentence) => kindOf(sentence) === kind);
  const choose = (kind: Kind) => chooseSome(ofKind(kind));
  const points = ofKind("point");
  const fullPoints = points.filter((sentence) => countWords(sentence) >= FEWEST_WORDS_OF_POINT);
  return {
    points: chooseSome(fullPoints.length < MOST_OF_EACH ? points : fullPoints),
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

/** A call is heard twice: by the microphone, and as what the machine plays. */
function withoutRepeats(sentences: readonly string[]): string[] {
  const known = new Set<string>();
  return sentences.filter((sentence) => {
    const words = sentence
      .toLowerCase()
      .replaceAll(/[^\p{L}\p{N}]+/gu, " ")
      .trim();
    const isNew = !known.has(words);
    known.add(words);
    return isNew;
  });
}

function countWords(sentence: string): number {
  return sentence.split(/\s+/).length;
}

function kindOf(sentence: string): Kind {
  if (countWords(sentence) < FEWEST_WORDS) return "nothing";
  if (sentence.endsWith("?")) return "question";
  if (DECISION.test(sentence)) return "decision";
  if (TASK.test(sentence)) return "task";
  return "point";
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
