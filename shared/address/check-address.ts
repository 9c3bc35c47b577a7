export type CheckedAddress =
  /** A page or file on the web. */
  | { kind: "web"; href: string }
  /** An address that opens a new letter. */
  | { kind: "mail"; href: string }
  /** A link into this client, by its own scheme. */
  | { kind: "client"; href: string }
  /** A path of this client's pages, such as "/m/memo_1". */
  | { kind: "path"; href: string };

const KINDS: Readonly<Record<string, CheckedAddress["kind"]>> = {
  "http:": "web",
  "https:": "web",
  "mailto:": "mail",
  "korvel:": "client",
  "korvel-dev:": "client",
};

const LETTER_FIELDS: ReadonlySet<string> = new Set(["to", "cc", "bcc", "subject", "body"]);

/**
 * The one check for addresses that come from outside: records, documents, tools and other people.
 * Page and host follow only what it lets through, in the form it gives; the rest is text.
 */
export function checkAddress(address: string): CheckedAddress | undefined {
  const text = address.trim();
  if (URL.canParse(text)) {
    const url = new URL(text);
    const kind = KINDS[url.protocol];
    return kind && { kind, href: kind === "mail" ? letterOf(url) : url.href };
  }
  return checkPath(text);
}

/** Some mail programs attach whatever file a link names. */
function letterOf({ protocol, pathname, search }: URL): string {
  const fields = search
    .slice(1)
    .split("&")
    .filter((field) => LETTER_FIELDS.has(field.split("=", 1)[0]?.toLowerCase() ?? ""));
  return protocol + pathname + (fields.length > 0 ? `?${fields.join("&")}` : "");
}

/** "//host" and "/\host" look like paths, but lead to another site. */
function checkPath(text: string): CheckedAddress | undefined {
  const base = "http://pages.invalid";
  if (!text.startsWith("/") || !URL.canParse(text, base)) return undefined;
  const url = new URL(text, base);
  if (url.origin !== base) return undefined;
  return { kind: "path", href: url.pathname + url.search + url.hash };
}
