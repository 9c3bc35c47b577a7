import { readYamlRecord, rewriteYamlRecord } from "@/shared/document/markdown/record-yaml";
import { ServiceError } from "../contract/service-error";

/** What a page of the wiki records about a statement in its text. */
export interface WikiClaim {
  readonly slug: string;
  readonly text: string;
  readonly status?: string | null | undefined;
  readonly note?: string;
  readonly updated_at?: string;
  readonly evidence?: readonly object[];
}

const FRONTMATTER = /^---\r?\n([\s\S]*?)\r?\n---(?:\r?\n|$)/;
const LONGEST_SLUG = 60;

/** A page of the wiki: its text, with what it records about the statements in it. */
export class WikiPage {
  readonly #yaml: string;
  readonly #record: Readonly<Record<string, unknown>>;
  /** Also what is no claim that we know: people write there by hand. */
  #entries: readonly unknown[];
  #prose: string;

  constructor(markdown: string) {
    const [all, yaml = ""] = FRONTMATTER.exec(markdown) ?? [""];
    this.#yaml = yaml;
    this.#record = readRecord(yaml);
    const { claims: entries } = this.#record;
    this.#entries = Array.isArray(entries) ? entries : [];
    this.#prose = markdown.slice(all.length).trimStart();
  }

  get claims(): readonly WikiClaim[] {
    return this.#entries.filter(isClaim);
  }

  get prose(): string {
    return this.#prose;
  }

  /** People and models write a claim as they read it. */
  find(text: string): WikiClaim | undefined {
    const wanted = plain(text);
    return this.claims.find((claim) => plain(claim.text) === wanted);
  }

  /** Records a claim and writes it below the text, linked with its record. */
  add({ slug: wanted, ...claim }: Omit<WikiClaim, "slug"> & { readonly slug?: string }): void {
    const slug = freeSlug(wanted ?? slugOf(claim.text), this.claims);
    const words = claim.text.replaceAll(/[\\[\]]/g, "\\$&").replaceAll(/\s+/g, " ");
    this.#entries = [...this.#entries, { slug, ...claim }];
    const above = this.#prose.trimEnd();
    this.#prose = `${above && `${above}\n\n`}[${words}](wiki-claim:${encodeURIComponent(slug)})\n`;
  }

  change(slug: string, change: Partial<WikiClaim>): void {
    this.#entries = this.#entries.map((entry) =>
      isClaim(entry) && entry.slug === slug ? { ...entry, ...change } : entry,
    );
  }

  /**
   * People write slugs with blanks around them, and twice: editors show the last one. Answers the claim as it is now, if
   * there is one.
   */
  setStatus(slug: string, status: "supported" | "contested"): WikiClaim | undefined {
    const claim = this.claims.findLast((one) => one.slug.trim() === slug);
    if (!claim) return undefined;
    const changed = { ...claim, status };
    this.#entries = this.#entries.map((entry) => (entry === claim ? changed : entry));
    return changed;
  }

  /** Takes a claim out of the record and out of the text. Within a sentence its words stay, as nobody's claim. */
  remove(slug: string): void {
    this.#entries = this.#entries.filter((entry) => !isClaim(entry) || entry.slug !== slug);
    const address = `wiki-claim:(?:${escapePattern(slug)}|${escapePattern(encodeURIComponent(slug))})`;
    // Ends at the next bracket: from each of many to the end of a long page takes minutes.
    const link = String.raw`(?<!\\)\[((?:\\.|[^[\]\\])*)\]\(#?${address}\)`;
    this.#prose = this.#prose
      .replace(new RegExp(String.raw`^(?:[-*+] |\d+\. )?${link}[.!?]?[ \t]*(?:\n+|$)`, "gm"), "")
      .replace(new RegExp(link, "g"), "$1");
  }

  toString(): string {
    // Notes and evidence that nobody gave have no place in a record.
    const entries = JSON.parse(JSON.stringify(this.#entries, (_, value) => value ?? undefined));
    const record = { ...this.#record, claims: entries };
    return `---\n${rewriteYamlRecord(this.#yaml, this.#record, record)}\n---\n\n${this.#prose}`;
  }
}

function readRecord(yaml: string): Readonly<Record<string, unknown>> {
  try {
    return readYamlRecord(yaml) ?? {};
  } catch {
    throw new ServiceError(
      409,
      "What this page records about itself can't be read. Mend its first lines first.",
    );
  }
}

function isClaim(entry: unknown): entry is WikiClaim {
  const { slug, text } = Object(entry) as Partial<WikiClaim>;
  return typeof slug === "string" && typeof text === "string";
}

function freeSlug(wanted: string, claims: readonly WikiClaim[]): string {
  const taken = new Set(claims.map(({ slug }) => slug));
  let slug = wanted;
  for (let number = 2; taken.has(slug); number++) slug = `${wanted}-${number}`;
  return slug;
}

function slugOf(text: string): string {
  const words =
    text
      .normalize("NFKD")
      .toLowerCase()
      .match(/[a-z0-9]+/g) ?? [];
  return words.join("-").slice(0, LONGEST_SLUG).replace(/-$/, "") || "claim";
}

function plain(text: string): string {
  return text
    .trim()
    .replace(/\s+/g, " ")
    .replace(/[.!?]$/, "")
    .toLowerCase();
}

function escapePattern(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\/-]/g, "\\$&");
}
