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

const BLOCKS = new Set([
  ...["p", "div", "section", "article", "main", "header", "aside", "ul", "ol", "dl", "table", "blockquote"],
  ...["figure", "figcaption", "form", "details", "summary", "hr", "dt", "dd", "pre"],
]);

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
}

/** The words of a web page. It looks at each letter once, however odd the page is. */
export function pageText(html: string, address: string): PageText {
  const written: string[] = [];
  const links: (string | undefined)[] = [];
  let title = "";
  let preformatted = 0;

  const addText = (text: string) => {
    const plain = decode(text);
    written.push(preformatted > 0 ? plain : plain.replace(/\s+/g, " "));
  };
  const addTag = (name: string, isEnd: boolean, attributes: string) => {
    const heading = /^h([1-6])$/.exec(name);
    if (heading) written.push(isEnd ? "\n\n" : `\n\n${"#".repeat(Number(heading[1]))} `);
    else if (name === "li") written.push(isEnd ? "" : "\n- ");
    else if (name === "br" || name === "tr") written.push("\n");
    else if (name === "td" || name === "th") written.push(isEnd ? " | " : "");
    else if (name === "a") addLink(isEnd, attributes);
    else if (BLOCKS.has(name)) written.push("\n\n");
    if (name === "pre") preformatted = Math.max(0, preformatted + (isEnd ? -1 : 1));
  };
  const addLink = (isEnd: boolean, attributes: string) => {
    if (!isEnd) {
      const target = linkTarget(attributes, address);
      links.push(target);
      if (target) written.push("[");
      return;
    }
    const target = links.pop();
    if (target) written.push(`](${target})`);
  };

  const lower = html.toLowerCase();
  /** Elements that nobody closes any more: looking for their end again and again would take for ever. */
  const neverClosed = new Set<string>();
  const closeOf = (tag: string, from: number) => {
    const found = neverClosed.has(tag) ? -1 : lower.indexOf(`</${tag}`, from);
    if (found < 0) neverClosed.add(tag);
    return found;
  };

  let place = 0;
  while (place < html.length) {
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
    const end = html.indexOf(mark, start) + mark.length;
    if (end < mark.length) break;
    place = end;
    const [, slash, name = "", attributes = ""] =
      /^<(\/?)([a-z][a-z0-9]*)(.*)>$/is.exec(html.slice(start, end)) ?? [];
    const tag = name.toLowerCase();
    const close = !slash && SKIPPED.has(tag) ? closeOf(tag, end) : -1;
    if (close >= 0) {
      if (tag === "title") title ||= decode(html.slice(end, close)).replace(/\s+/g, " ").trim();
      place = close;
    } else if (tag) {
      addTag(tag, slash === "/", attributes);
    }
  }
  return { title, text: tidy(written.join("")) };
}

function linkTarget(attributes: string, address: string): string | undefined {
  const [, quoted, single, bare] = /\bhref\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/i.exec(attributes) ?? [];
  const href = decode(quoted ?? single ?? bare ?? "").trim();
  if (!href || href.startsWith("#") || !URL.canParse(href, address)) return undefined;
  const url = new URL(href, address);
  return /^https?:$/.test(url.protocol) ? url.href.replaceAll(")", "%29") : undefined;
}

function decode(text: string): string {
  return text.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|([a-z]{2,8}));/gi, (whole, decimal, hex, name) => {
    if (name) return ENTITIES[name] ?? whole;
    const code = decimal ? Number(decimal) : Number.parseInt(hex, 16);
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : "";
  });
}

function tidy(text: string): string {
  const lines = text
    .replace(/\[\s*\]\([^()\s]*\)/g, "")
    .split("\n")
    .map((line) => line.trimEnd().replace(/^ (?=\S)/, ""));
  const kept = lines.filter((line, index) => line !== "" || lines[index - 1] !== "");
  return kept.join("\n").trim();
}
