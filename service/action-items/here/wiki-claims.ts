import { type Document, parseDocument } from "yaml";
import { ServiceError } from "../../contract/service-error";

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

export function claimsIn(page: string): readonly WikiClaim[] {
  return claimsOf(readPage(page).record);
}

/** People and models write a claim as they read it. */
export function findClaim(page: string, text: string): WikiClaim | undefined {
  const wanted = plain(text);
  return claimsIn(page).find((claim) => plain(claim.text) === wanted);
}

/** Records a claim and writes it below the page's text, linked with its record. */
export function addClaim(
  page: string,
  { slug: wanted, ...claim }: Omit<WikiClaim, "slug"> & { slug?: string },
) {
  const claims = claimsIn(page);
  const slug = freeSlug(wanted ?? slugOf(claim.text), claims);
  const words = claim.text.replaceAll(/[\\[\]]/g, "\\$&").replaceAll(/\s+/g, " ");
  const written = writeClaims(page, [...claims, { slug, ...claim }]);
  return `${written.trimEnd()}\n\n[${words}](wiki-claim:${encodeURIComponent(slug)})\n`;
}

export function changeClaim(page: string, slug: string, change: Partial<WikiClaim>): string {
  return writeClaims(
    page,
    claimsIn(page).map((claim) => (claim.slug === slug ? { ...claim, ...change } : claim)),
  );
}

/** Takes a claim out of the record and out of the text. Within a sentence its words stay, as nobody's claim. */
export function removeClaim(page: string, slug: string): string {
  const left = writeClaims(
    page,
    claimsIn(page).filter((claim) => claim.slug !== slug),
  );
  const address = `wiki-claim:(?:${escapePattern(slug)}|${escapePattern(encodeURIComponent(slug))})`;
  const link = String.raw`\[((?:\\.|[^\]\\])*)\]\(#?${address}\)`;
  return left
    .replace(new RegExp(String.raw`^(?:[-*+] |\d+\. )?${link}[.!?]?[ \t]*(?:\n+|$)`, "gm"), "")
    .replace(new RegExp(link, "g"), "$1");
}

function writeClaims(page: string, claims: readonly WikiClaim[]): string {
  const { record, prose } = readPage(page);
  // Notes and evidence that nobody gave have no place in a record.
  record.set(
    "claims",
    record.createNode(JSON.parse(JSON.stringify(claims, (_, value) => value ?? undefined))),
  );
  return `---\n${record.toString({ lineWidth: 0 }).trimEnd()}\n---\n\n${prose.trimStart()}`;
}

function claimsOf(record: Document): readonly WikiClaim[] {
  const claims: unknown = record.toJS({ maxAliasCount: 0 })?.claims;
  return Array.isArray(claims)
    ? claims.filter((claim) => typeof claim?.slug === "string" && typeof claim.text === "string")
    : [];
}

/** Every value is a text there: a claim that reads "1.10" must not become 1.1. */
function readPage(page: string): { readonly record: Document; readonly prose: string } {
  const [all, yaml] = FRONTMATTER.exec(page) ?? ["", ""];
  const record = parseDocument(yaml ?? "", { schema: "failsafe" });
  if (record.errors.length > 0) {
    throw new ServiceError(
      409,
      "What this page records about itself can't be read. Mend its first lines first.",
    );
  }
  return { record, prose: page.slice(all.length) };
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
