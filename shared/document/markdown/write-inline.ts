import { Fragment, type Mark, type Node } from "@tiptap/pm/model";
import { audienceMentionAddress, mentionText, userMentionAddress } from "@/shared/document/schema/mentions";
import { escapeAddress, escapeHtml, escapeText, escapeTitle, onOneLine } from "./escape-text";
import { writePill } from "./pills";

/** Stands for a line break until the text around it is known. White space to every rule, and in no text. */
const BREAK = "\v";

/** Begins where a run of blanks does, as `onOneLine` does. */
const LAST_BLANKS = /(?<!\s)\s+$/;

/** Marks that markdown writes with delimiters, and the tag that does where delimiters wouldn't be read as such. */
const DELIMITERS: Record<string, { readonly mark: string; readonly tag: string }> = {
  bold: { mark: "**", tag: "strong" },
  italic: { mark: "*", tag: "em" },
  strike: { mark: "~~", tag: "s" },
};

/** Marks without a sign of their own in markdown. Looks such as fonts and text colours stay out of it. */
const TAGS: Record<string, string> = {
  underline: "u",
  highlight: "mark",
  subscript: "sub",
  superscript: "sup",
};

/** A stretch of text or one thing in the line, written already, with the marks that still go around it. */
interface Piece {
  readonly text: string;
  readonly marks: readonly Mark[];
}

/** A piece of a line whose marks are in order: text, or the beginning or end of a mark. */
type Part =
  | { readonly kind: "text"; readonly text: string }
  | { readonly kind: "open" | "close"; readonly mark: Mark; readonly pair: { isTag: boolean } };

/** Writes the content of a text block. Line breaks become `<br>` where the block must stay on one line. */
export function writeInline(block: Node, isOneLine = false): string {
  const parts = arrange(pieces(block));
  chooseTags(parts);
  const text = joined(parts.map(partText));
  if (!text.includes(BREAK)) return text;
  return isOneLine
    ? text.replaceAll(BREAK, "<br>")
    : text
        .replace(LAST_BLANKS, (end) =>
          end.includes(BREAK) ? "<br>".repeat(end.split(BREAK).length - 1) : end,
        )
        .replaceAll(BREAK, "\\\n");
}

function pieces(block: Node): Piece[] {
  // Texts that differ only in what isn't written are one text: two code spans in a row would be read as one.
  const nodes = Fragment.fromArray(block.children.map(withWrittenMarks));
  return nodes.content.map((node) => {
    const marks = node.marks.filter(({ type }) => type.name !== "code");
    const isCode = node.isText && marks.length < node.marks.length;
    return { text: isCode ? writeCode(node.text ?? "") : pieceText(node), marks };
  });
}

/** Mostly the node itself: a long paragraph may have thousands. */
function withWrittenMarks(node: Node): Node {
  return node.marks.every(isWritten) ? node : node.mark(node.marks.filter(isWritten));
}

function isWritten({ type: { name } }: Mark): boolean {
  return name in DELIMITERS || name in TAGS || name === "link" || name === "code";
}

function pieceText(node: Node): string {
  if (node.isText) return escapeText(onOneLine(node.text ?? ""));
  const { attrs } = node;
  switch (node.type.name) {
    case "hardBreak":
      return BREAK;
    case "zr_user_mention":
      return mentionLink(
        { label: attrs.label, id: attrs.userId },
        userMentionAddress({ userId: attrs.userId }),
      );
    case "zr_audience_mention":
      return mentionLink(
        { label: attrs.label, id: attrs.target },
        audienceMentionAddress({ kind: attrs.kind, target: attrs.target }),
      );
    case "zr_resource_pill":
      return writePill(attrs.resourceType, attrs.selectedOptions);
    default:
      return escapeText(node.textContent);
  }
}

function mentionLink(mention: { label: string; id: string }, address: string): string {
  return `[${escapeText(mentionText(mention))}](${escapeAddress(address)})`;
}

export function writeCode(text: string): string {
  const content = text.replace(/[\n\v]/g, " ");
  const runs = content.match(/`+/g)?.map((run) => run.length) ?? [];
  let length = 1;
  while (runs.includes(length)) length++;
  const hasOuterBlanks = content.startsWith(" ") && content.endsWith(" ") && /[^ ]/.test(content);
  const isPadded = hasOuterBlanks || content.startsWith("`") || content.endsWith("`");
  const fence = "`".repeat(length);
  return isPadded ? `${fence} ${content} ${fence}` : `${fence}${content}${fence}`;
}

/** Nests the marks: what reaches furthest goes outside. */
function arrange(all: readonly Piece[]): Part[] {
  const parts: Part[] = [];
  let index = 0;
  while (index < all.length) {
    const piece = all[index] as Piece;
    const reach = (mark: Mark) => {
      let end = index;
      while (all[end]?.marks.some((other) => other.eq(mark))) end++;
      return end;
    };
    const [widest] = piece.marks.map((mark) => ({ mark, end: reach(mark) })).sort((a, b) => b.end - a.end);
    if (!widest) {
      parts.push({ kind: "text", text: piece.text });
      index++;
      continue;
    }
    const { mark, end } = widest;
    const inside = arrange(
      all
        .slice(index, end)
        .map(({ text, marks }) => ({ text, marks: marks.filter((other) => !other.eq(mark)) })),
    );
    parts.push(...(mark.type.name in DELIMITERS ? trimmed(mark, inside) : surrounded(mark, inside)));
    index = end;
  }
  return parts;
}

function surrounded(mark: Mark, inside: Part[]): Part[] {
  const pair = { isTag: false };
  return [{ kind: "open", mark, pair }, ...inside, { kind: "close", mark, pair }];
}

/** Delimiters must touch what they mark: white space at the edges goes outside. */
function trimmed(mark: Mark, inside: Part[]): Part[] {
  const parts = [...inside];
  const leading = takeSpace(parts, "start");
  if (parts.length === 0) return leading;
  const trailing = takeSpace(parts, "end").reverse();
  const [first, last] = [parts[0], parts.at(-1)];
  // Stars at both ends that belong to two marks inside could be read as one mark around them.
  if (isStar(first) && isStar(last) && last?.kind === "close" && first?.kind === "open") {
    last.pair.isTag = first.pair !== last.pair;
  }
  return [...leading, ...surrounded(mark, parts), ...trailing];
}

function takeSpace(parts: Part[], side: "start" | "end"): Part[] {
  const taken: Part[] = [];
  while (true) {
    const part = side === "start" ? parts[0] : parts.at(-1);
    if (part?.kind !== "text") return taken;
    const text = side === "start" ? part.text.trimStart() : part.text.trimEnd();
    const space =
      side === "start" ? part.text.slice(0, part.text.length - text.length) : part.text.slice(text.length);
    if (space) taken.push({ kind: "text", text: space });
    const rest: Part[] = text ? [{ kind: "text", text }] : [];
    parts.splice(side === "start" ? 0 : -1, 1, ...rest);
    if (text) return taken;
  }
}

/**
 * Delimiters count only next to the right characters: `a**"b"**` stays as it is written. Where that fails, and where
 * two marks meet so that their stars would run together, the tag is written instead.
 */
function chooseTags(parts: readonly Part[]): void {
  const openings = new Map<object, number>();
  for (let index = 0; index < parts.length; index++) {
    const part = parts[index];
    if (!part || part.kind === "text") continue;
    if (part.kind === "open") openings.set(part.pair, index);
    if (!isDelimiter(part) || isReadable(parts, index)) continue;
    part.pair.isTag = true;
    // A tag is another neighbour to the delimiters around it, as far as the next text.
    index = openings.get(part.pair) ?? index;
    while (index > 0 && parts[index - 1]?.kind !== "text") index--;
    index--;
  }
}

function isReadable(parts: readonly Part[], index: number): boolean {
  const inward = parts[index]?.kind === "open" ? 1 : -1;
  const outside = characterBeside(parts, index, inward === 1 ? -1 : 1);
  if (outside === undefined) return false;
  return isWordCharacter(characterBeside(parts, index, inward) ?? "") || isSpaceOrPunctuation(outside);
}

/** The character beside the run of stars that a delimiter belongs to; undefined when it is another mark's star. */
function characterBeside(parts: readonly Part[], index: number, step: 1 | -1): string | undefined {
  const self = parts[index];
  let place = index + step;
  while (isStar(self) && isStar(parts[place]) && parts[place]?.kind === self?.kind) place += step;
  const next = parts[place];
  if (!next) return " ";
  if (next.kind === "text") return (step > 0 ? next.text[0] : next.text.at(-1)) ?? " ";
  return isStar(self) && isStar(next) ? undefined : "*";
}

function isDelimiter(part: Part | undefined): boolean {
  return part !== undefined && part.kind !== "text" && part.mark.type.name in DELIMITERS && !part.pair.isTag;
}

function isStar(part: Part | undefined): boolean {
  return isDelimiter(part) && part?.kind !== "text" && part?.mark.type.name !== "strike";
}

/** Halves of characters outside the basic plane count for neither side: emoji are punctuation, rare letters are not. */
function isWordCharacter(character: string): boolean {
  return !/[\s\p{P}\p{S}\ud800-\udfff]/u.test(character);
}

function isSpaceOrPunctuation(character: string): boolean {
  return /[\s\p{P}\p{S}]/u.test(character);
}

function partText(part: Part): string {
  if (part.kind === "text") return part.text;
  const { mark, kind, pair } = part;
  const name = mark.type.name;
  if (name === "link") return kind === "open" ? "[" : linkEnd(mark);
  const delimiter = DELIMITERS[name];
  if (delimiter && !pair.isTag) return delimiter.mark;
  const tag = delimiter?.tag ?? TAGS[name];
  if (kind === "close") return `</${tag}>`;
  const color = name === "highlight" && mark.attrs.color;
  return color ? `<${tag} data-color="${escapeHtml(String(color))}">` : `<${tag}>`;
}

/** Other clients may write anything into the attributes of a mark. */
function linkEnd({ attrs: { href, title } }: Mark): string {
  const address = escapeAddress(String(href ?? ""));
  return title ? `](${address} "${escapeTitle(String(title))}")` : `](${address})`;
}

/** An exclamation mark before a link would make it a picture. */
function joined(texts: readonly string[]): string {
  const written = texts.filter(Boolean);
  return written
    .map((text, index) => {
      const isPicture = text.endsWith("!") && written[index + 1]?.startsWith("[");
      return isPicture ? `${text.slice(0, -1)}\\!` : text;
    })
    .join("");
}
