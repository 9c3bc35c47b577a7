/*
 * Turns HTML into simple markdown in one pass, without building a tree. The loop in pageText goes
 * from "<" to "<": text in between is decoded and written, tags become markdown marks, and skipped
 * elements are jumped over up to their end tag. Links and preformatted blocks keep state between
 * their start and end tags. The pieces are joined at the end and tidied. It stops at the length
 * limit, and it pauses regularly so that other work gets its turn.
 */
import { setImmediate as letOthersIn } from "node:timers/promises";

/** More than any model reads. */
const LONGEST_TEXT = 500_000;
/**
 * Counted before entities are decoded.
 */
const LONGEST_TITLE = 300;
/** Everybody else is answered in between. */
const STEP_MS = 8;

/** What stands in these is no text of the page. */
const SKIPPED = new Set([
  "script",
  "style",
  "noscript",
  "template",
  "svg",
  "nav",
  "footer",
  "iframe",
  "select",
  "title",
]);

/**
 * Both the start and the end tag of these write a blank line; tidy later makes one of several.
 */
const BLOCKS = new Set([
  ...["p", "div", "section", "article", "main", "header", "aside", "ul", "ol", "dl", "table", "blockquote"],
  ...["figure", "figcaption", "form", "details", "summary", "hr", "dt", "dd", "pre"],
]);

/**
 * Names count with their case, as "Auml" and "auml" differ. A name that isn't here stays in the
 * text as it was written.
 */
const ENTITIES: Readonly<Record<string, string>> = {
  ...{ amp: "&", lt: "<", gt: ">", quot: '"', apos: "'", nbsp: " ", shy: "" },
  ...{ ndash: "–", mdash: "—", hellip: "…", lsquo: "‘", rsquo: "’", ldquo: "“", rdquo: "”", bull: "•" },
  ...{
    laquo: "«",
    raquo: "»",
    middot: "·",
    times: "×",
    euro: "€",
    pound: "£",
    copy: "©",
    reg: "®",
    deg: "°",
  },
  ...{
    auml: "ä",
    ouml: "ö",
    uuml: "ü",
    Auml: "Ä",
    Ouml: "Ö",
    Uuml: "Ü",
    szlig: "ß",
    eacute: "é",
    egrave: "è",
  },
};

export interface PageText {
  readonly title: string;
  /** In simple markdown, with the links. */
  readonly text: string;
  /** Whether the page goes on behind the text. */
  readonly isCut: boolean;
}

/** The words of a web page. It looks at each letter once, however odd the page is. */
export async function pageText(html: string, address: string, signal: AbortSignal): Promise<PageText> {
  const written: string[] = [];
  // Counts marks as well as words, before tidy shortens the text.
  let length = 0;
  // Targets of the links still open, the innermost last. A link without a usable target leaves
  // undefined, so that its end tag takes nobody else's.
  const links: (string | undefined)[] = [];
  let title = "";
  let preformatted = 0;

  const write = (text: string) => {
    if (text) written.push(text);
    length += text.length;
  };
  const addText = (text: string) => {
    // Cut before decoding, so that one endless piece of text costs no more than the limit.
    const plain = decode(text.slice(0, LONGEST_TEXT));
    write(preformatted > 0 ? plain : plain.replace(/\s+/g, " "));
  };
  const addTag = (name: string, isEnd: boolean, attributes: string) => {
    const heading = /^h([1-6])$/.exec(name);
    if (heading) write(isEnd ? "\n\n" : `\n\n${"#".repeat(Number(heading[1]))} `);
    else if (name === "li") write(isEnd ? "" : "\n- ");
    else if (name === "br" || name === "tr") write("\n");
    else if (name === "td" || name === "th") write(isEnd ? " | " : "");
    else if (name === "a") addLink(isEnd, attributes);
    else if (BLOCKS.has(name)) write("\n\n");
    // Never below zero: a stray end tag would otherwise cancel the next start tag.
    if (name === "pre") preformatted = Math.max(0, preformatted + (isEnd ? -1 : 1));
  };
  const addLink = (isEnd: boolean, attributes: string) => {
    if (!isEnd) {
      const target = linkTarget(attributes, address);
      links.push(target);
      if (target) write("[");
      return;
    }
    const target = links.pop();
    if (target) write(`](${target})`);
  };

  /** Elements that nobody closes any more: looking for their end again and again would take for ever. */
  const neverClosed = new Set<string>();
  // Searches the page itself, regardless of case, so the index fits html. As the loop only moves
  // forward, an end tag missing from here is missing from any later place too.
  const closeOf = (tag: string, from: number) => {
    const end = new RegExp(`</${tag}`, "gi");
    end.lastIndex = from;
    const found = neverClosed.has(tag) ? undefined : end.exec(html)?.index;
    if (found === undefined) neverClosed.add(tag);
    return found ?? -1;
  };

  let begun = performance.now();
  let place = 0;
  while (place < html.length && length < LONGEST_TEXT) {
    if (performance.now() - begun > STEP_MS) {
      // This also is where an abort takes effect: the wait rejects, and with it pageText.
      await letOthersIn(undefined, { signal });
      begun = performance.now();
    }
    const start = html.indexOf("<", place);
    addText(html.slice(place, start < 0 ? undefined : start));
    if (start < 0) break;
    if (!/[a-z/!?]/i.test(html[start + 1] ?? "")) {
      // A sign of its own, as in "a < b".
      addText("<");
      place = start + 1;
      continue;
    }
    const mark = html.startsWith("<!--", start) ? "-->" : ">";
    // When the mark is missing, indexOf gives -1 and the sum is less than the mark's length. The
    // unfinished tag and all behind it are left out.
    const end = html.indexOf(mark, start) + mark.length;
    if (end < mark.length) break;
    place = end;
    // Comments and doctypes don't match; their name stays empty, and nothing is written for them.
    const [, slash, name = "", attributes = ""] =
      /^<(\/?)([a-z][a-z0-9]*)(.*)>$/is.exec(html.slice(start, end)) ?? [];
    const tag = name.toLowerCase();
    // Without an end tag a skipped element counts as an ordinary tag, and its content is kept
    // rather than the rest of the page lost.
    const close = !slash && SKIPPED.has(tag) ? closeOf(tag, end) : -1;
    if (close >= 0) {
      // The first title that isn't empty wins.
      if (tag === "title") title ||= titleIn(html.slice(end, close));
      // Goes on at the end tag, not behind it; the next round reads it as a tag that writes
      // nothing.
      place = close;
    } else if (tag) {
      addTag(tag, slash === "/", attributes);
    }
  }
  return { title, text: tidy(written.join("")), isCut: length >= LONGEST_TEXT };
}

function titleIn(text: string): string {
  return decode(text.slice(0, LONGEST_TITLE)).replace(/\s+/g, " ").trim();
}

function linkTarget(attributes: string, address: string): string | undefined {
  const [, quoted, single, bare] = /\bhref\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/i.exec(attributes) ?? [];
  // Entities occur in addresses too: "?a=1&amp;b=2" means "?a=1&b=2".
  const href = decode(quoted ?? single ?? bare ?? "").trim();
  if (!href || href.startsWith("#") || !URL.canParse(href, address)) return undefined;
  const url = new URL(href, address);
  // A bare ")" would end the markdown link too early.
  return /^https?:$/.test(url.protocol) ? url.href.replaceAll(")", "%29") : undefined;
}

function decode(text: string): string {
  return text.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|([a-z]{2,8}));/gi, (whole, decimal, hex, name) => {
    if (name) return ENTITIES[name] ?? whole;
    const code = decimal ? Number(decimal) : Number.parseInt(hex, 16);
    // "&#x41;" gives 65 and so "A". Zero and numbers above 0x10ffff vanish; for the latter
    // String.fromCodePoint would throw.
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : "";
  });
}

function tidy(text: string): string {
  // Links without words go first, as lines may become empty through that. A single blank before a
  // line goes too, but deeper indentation stays.
  const lines = text
    .replace(/\[\s*\]\([^()\s]*\)/g, "")
    .split("\n")
    .map((line) => line.trimEnd().replace(/^ (?=\S)/, ""));
  const kept = lines.filter((line, index) => line !== "" || lines[index - 1] !== "");
  return kept.join("\n").trim();
}
