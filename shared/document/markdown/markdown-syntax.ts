import createMarkdownIt, { type MarkdownIt, type StateBlock, type StateInline } from "markdown-it";
import { codeFences } from "./normalize-markdown";
import { PILL_TEXT } from "./pills";
import { withoutLastNewlines } from "./trim-newlines";

const DETAILS_START = /^<details(\s[^<>]*)?>\s*(.*)$/i;
const DETAILS_END = /^<\/details>\s*$/i;
const SUMMARY = /^\s*<summary>([\s\S]*?)<\/summary>\s*/i;

/** Signs of lists and quotes, behind which a further block may start on the same line. */
const BLOCK_SIGNS = /^(?:(?:[-*+>]|\d{1,9}[.)])\s+)+/;

/** The only tags that are read in a line. All others stay text. */
const TAG = /<(u|mark|sub|sup|strong|b|em|i|s|del|br|img)((?:\s+[a-z-]+="[^"<>]*")*)\s*\/?>/iy;
const ATTRIBUTE = /([a-z-]+)="([^"]*)"/gi;
const TAGS_WITHOUT_CONTENT = new Set(["br", "img"]);

/** Markdown as documents are written in: tables, struck text and the few tags that have no sign of their own. */
export const markdownSyntax = createSyntax();

function createSyntax(): MarkdownIt {
  const syntax = createMarkdownIt({ html: false });
  // Addresses are kept as they were written; what runs code is refused by `validateLink` all the same.
  syntax.normalizeLink = (address) => address;
  syntax.linkify.set({ fuzzyLink: false, fuzzyEmail: false });
  syntax.block.ruler.before("fence", "details", readDetails, {
    alt: ["paragraph", "reference", "blockquote", "list"],
  });
  syntax.inline.ruler.before("autolink", "tag", readTag);
  syntax.inline.ruler.before("emphasis", "pill", readPill);
  return syntax;
}

function readDetails(state: StateBlock, startLine: number, endLine: number, silent: boolean): boolean {
  const start = DETAILS_START.exec(lineText(state, startLine));
  const end = start && detailsEnd(state, startLine, endLine);
  if (!start || !end) return false;
  if (silent) return true;

  const [, attributes = "", firstLine = ""] = start;
  const inside = [firstLine];
  for (let line = startLine + 1; line < end; line++) inside.push(lineText(state, line));
  const summary = SUMMARY.exec(inside.join("\n"));
  const summaryLines = summary ? withoutLastNewlines(summary[0]).split("\n").length : 1;

  const open = state.push("details_open", "details", 1);
  open.meta = { isOpen: /\bopen\b/i.test(attributes), summary: summaryText(summary?.[1] ?? "") };
  open.map = [startLine, end + 1];
  const { lineMax, parentType } = state;
  state.lineMax = end;
  state.md.block.tokenize(state, startLine + summaryLines, end);
  state.lineMax = lineMax;
  state.parentType = parentType;
  state.push("details_close", "details", -1);
  state.line = end + 1;
  return true;
}

type EndsByStart = Map<number, number | undefined>;

/** For each surrounding of blocks. One look finds the ends of all details in it: they may be thousands. */
const knownEnds = new WeakMap<StateBlock, Map<string, EndsByStart>>();

/** The line that closes the details of a line; tags within code don't count. */
function detailsEnd(state: StateBlock, startLine: number, endLine: number): number | undefined {
  const surroundings = knownEnds.get(state) ?? new Map<string, EndsByStart>();
  knownEnds.set(state, surroundings);
  const place = `${state.level} ${state.blkIndent} ${endLine}`;
  const ends: EndsByStart = surroundings.get(place) ?? new Map();
  surroundings.set(place, ends);
  if (!ends.has(startLine)) findEnds(state, startLine, endLine, ends);
  return ends.get(startLine);
}

function findEnds(state: StateBlock, startLine: number, endLine: number, ends: EndsByStart): void {
  const isInCode = codeFences();
  const open = [startLine];
  for (let line = startLine + 1; line < endLine && open.length > 0; line++) {
    if (!state.isEmpty(line) && (state.sCount[line] ?? 0) < state.blkIndent) break;
    const text = lineText(state, line).replace(BLOCK_SIGNS, "");
    if (isInCode(text)) continue;
    if (DETAILS_START.test(text)) open.push(line);
    else if (DETAILS_END.test(text)) ends.set(open.pop() ?? startLine, line);
  }
  for (const line of open) ends.set(line, undefined);
}

function lineText(state: StateBlock, line: number): string {
  return state.src.slice((state.bMarks[line] ?? 0) + (state.tShift[line] ?? 0), state.eMarks[line]);
}

function summaryText(markup: string): string {
  const text = markup.replace(/<\/?[a-z][^<>]*>/gi, "").replace(/\s+/g, " ");
  return markdownSyntax.utils.unescapeAll(text.replaceAll("\\", "\\\\")).trim();
}

function readTag(state: StateInline, silent: boolean): boolean {
  TAG.lastIndex = state.pos;
  const match = TAG.exec(state.src);
  if (!match || TAG.lastIndex > state.posMax) return false;
  const name = (match[1] ?? "").toLowerCase();
  const contentStart = TAG.lastIndex;
  const isAlone = TAGS_WITHOUT_CONTENT.has(name);
  const contentEnd = isAlone ? contentStart : closingTag(state, name, contentStart);
  if (contentEnd === undefined) return false;

  const end = isAlone ? contentEnd : contentEnd + name.length + 3;
  if (!silent) {
    const attributes = Object.fromEntries(
      [...(match[2] ?? "").matchAll(ATTRIBUTE)].map(([, key = "", value = ""]) => [
        key.toLowerCase(),
        state.md.utils.unescapeAll(value.replaceAll("\\", "\\\\")),
      ]),
    );
    if (isAlone) state.push("tag", name, 0).meta = attributes;
    else {
      const { posMax } = state;
      state.push("tag_open", name, 1).meta = attributes;
      state.pos = contentStart;
      state.posMax = contentEnd;
      state.md.inline.tokenize(state);
      state.posMax = posMax;
      state.push("tag_close", name, -1);
    }
  }
  state.pos = end;
  return true;
}

/** The place of the tag's end. It steps over what stands between, so that tags within code don't count. */
function closingTag(state: StateInline, name: string, from: number): number | undefined {
  const tag = `</${name}>`;
  const { pos } = state;
  state.pos = from;
  while (state.pos < state.posMax) {
    if (state.src.slice(state.pos, state.pos + tag.length).toLowerCase() === tag) break;
    state.md.inline.skipToken(state);
  }
  const end = state.pos < state.posMax ? state.pos : undefined;
  state.pos = pos;
  return end;
}

function readPill(state: StateInline, silent: boolean): boolean {
  if (!state.src.startsWith("{{resource:", state.pos)) return false;
  const match = PILL_TEXT.exec(state.src.slice(state.pos, state.posMax));
  if (match?.index !== 0) return false;
  if (!silent) {
    const token = state.push("pill", "", 0);
    token.content = match[0];
    token.meta = { resourceType: match[1], keys: match[2] };
  }
  state.pos += match[0].length;
  return true;
}
