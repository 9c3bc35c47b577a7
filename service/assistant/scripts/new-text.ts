/** A passage of a text, and what is to stand there. */
export interface NewText {
  readonly before: string;
  readonly after: string;
  /** The change in a few words, as the assistant tells it to whoever asked. */
  readonly what: string;
}

const PLACES: readonly (readonly [RegExp, number])[] = [
  [/\b(first|1st|opening)\b/i, 0],
  [/\b(second|2nd)\b/i, 1],
  [/\b(third|3rd)\b/i, 2],
  [/\b(fourth|4th)\b/i, 3],
  [/\b(last|final)\b/i, -1],
];

/** "… paragraph to …" and "… paragraph: …" say themselves what is to stand there. */
const GIVEN_TEXT = /\bparagraph\b\s*(?::|\b(?:in)?to\b(?! be\b):?)\s*(?<text>\S[\s\S]*)$/i;
const QUOTES = /^["“”'‘«]+|["“”'’»]+$/g;
const IS_SHORTER = /\b(shorten|shorter)\b/i;
const SENTENCE_END = /(?<=[.!?])\s+/;
const FENCE = /^(`{3,}|~{3,})/;
/** Headings, lists, tables, quotes, pictures, pills and the like keep their form. */
const FORMATTED = /^(#|[-*+] |\d+[.)] |\||>|!?\[[^\]]*\]\([^)]*\)$|<|\{\{|---|\*\*\*|:::|```|~~~)/;

interface Paragraph {
  readonly start: number;
  readonly words: string;
}

/** The text after the change that a question asks for. A sentence for whoever asked if there is nothing to change. */
export function newTextFor(question: string, text: string): NewText | string {
  const paragraphs = paragraphsOf(text);
  const [first] = paragraphs;
  if (!first) return "This canvas has no paragraph yet that I could change. Write some text there first.";

  const place = PLACES.find(([words]) => words.test(question))?.[1];
  const named = place === undefined ? undefined : paragraphs.at(place);
  if (place !== undefined && named === undefined) {
    return `This canvas has only ${paragraphs.length === 1 ? "one paragraph" : `${paragraphs.length} paragraphs`}.`;
  }
  const { start, words: before } = named ?? first;
  const given = GIVEN_TEXT.exec(question)?.groups?.text?.trim().replace(QUOTES, "");
  if (given) return inItsPlace(text, start, { before, after: given, what: "your text for that paragraph" });
  if (IS_SHORTER.test(question)) return shortened(text, named ? [named] : paragraphs);
  return inItsPlace(text, start, { before, after: asPoints(before), what: "the paragraph in points" });
}

/** From the first paragraph that gets shorter to the last one: what stands between them stays. */
function shortened(text: string, paragraphs: readonly Paragraph[]): NewText | string {
  const long = paragraphs.filter(({ words }) => shorter(words) !== words);
  const [first] = long;
  if (!first) return "It says all it has to say in one sentence already.";
  const endOf = ({ start, words }: Paragraph) => start + words.length;
  const after = long.map((paragraph, index) => {
    const end = endOf(paragraph);
    return shorter(paragraph.words) + text.slice(end, long[index + 1]?.start ?? end);
  });
  const before = text.slice(first.start, endOf(long.at(-1) ?? first));
  return inItsPlace(text, first.start, { before, after: after.join(""), what: "a shorter text" });
}

/** A change is made where its old words stand first: words that stand further up, too, take the lines before them along. */
function inItsPlace(text: string, start: number, { before, after, what }: NewText): NewText {
  const end = start + before.length;
  let from = start;
  while (from > 0 && (text[from] === "\n" || text.indexOf(text.slice(from, end)) < from)) {
    from = from < 2 ? 0 : text.lastIndexOf("\n", from - 2) + 1;
  }
  const lead = text.slice(from, start);
  return { before: lead + before, after: lead + after, what };
}

/** The first sentence of a paragraph. */
function shorter(paragraph: string): string {
  return paragraph.split(SENTENCE_END, 1)[0] ?? paragraph;
}

/** The first sentence in front, the others below it one by one. */
function asPoints(paragraph: string): string {
  const [first = "", ...others] = paragraph.split(SENTENCE_END);
  if (others.length === 0) return `**In short:** ${paragraph}`;
  return `${first}\n\n${others.map((sentence) => `- ${sentence}`).join("\n")}`;
}

/** The paragraphs that people wrote in whole sentences, without code, lists and headings. */
function paragraphsOf(text: string): Paragraph[] {
  const body = text.replace(/^---\n[\s\S]*?\n---(\n|$)/, "");
  let end = text.length - body.length;
  let fence: string | undefined;
  return body.split(/\n[^\S\n]*\n/).flatMap((block) => {
    const paragraph = block.trim();
    const start = text.indexOf(paragraph, end);
    end = start + paragraph.length;
    const isCode = fence !== undefined;
    for (const line of paragraph.split("\n")) {
      const mark = FENCE.exec(line.trim())?.[1];
      if (mark && !fence) fence = mark;
      else if (mark && fence && mark.startsWith(fence)) fence = undefined;
    }
    return isCode || paragraph === "" || FORMATTED.test(paragraph) ? [] : { start, words: paragraph };
  });
}
