/** What changed on a day. */
export interface ChangelogEntry {
  /** As `2026-12-31`, so that texts sort like days. */
  readonly date: string;
  readonly title: string;
  readonly link?: string | undefined;
  /** Markdown. */
  readonly description: string;
}

export interface ChangelogMonth {
  readonly label: string;
  readonly entries: readonly ChangelogEntry[];
}

const HEADING = /^(\d{4}-\d{2}-\d{2})\s+(?:\[([^\]]+)\]\(([^)]+)\)$|(.+)$)/;
const PICTURE_ADDRESS = /(\]\(|src=["'])\/images\/changelog\//g;

/** The entries of a changelog, newest first. A section without a dated heading is no entry. */
export function parseChangelog(text: string): ChangelogEntry[] {
  return text
    .split(/^# /m)
    .flatMap(parseEntry)
    .sort((a, b) => b.date.localeCompare(a.date));
}

function parseEntry(section: string): ChangelogEntry[] {
  const [heading = "", ...lines] = section.trim().split("\n");
  const [, date, linkTitle, link, plainTitle] = HEADING.exec(heading) ?? [];
  const title = (linkTitle ?? plainTitle)?.trim();
  return date && title ? [{ date, title, link, description: lines.join("\n").trim() }] : [];
}

/** Pictures lie on the product's site. */
export function rewriteChangelogImagePaths(text: string, siteAddress: string): string {
  return text.replace(
    PICTURE_ADDRESS,
    (_match, before: string) => `${before}${siteAddress.replace(/\/+$/, "")}/images/changelog/`,
  );
}

/** In the order of the entries. */
export function groupChangelogByMonth(entries: readonly ChangelogEntry[]): ChangelogMonth[] {
  const months = new Map<string, ChangelogEntry[]>();
  for (const entry of entries) {
    const month = entry.date.slice(0, 7);
    months.set(month, [...(months.get(month) ?? []), entry]);
  }
  const format = new Intl.DateTimeFormat("en-US", { month: "long", year: "numeric", timeZone: "UTC" });
  return [...months].map(([month, ofMonth]) => ({
    label: format.format(new Date(`${month}-01`)),
    entries: ofMonth,
  }));
}

/** News since somebody last looked; nothing is new to who never did. */
export function isChangelogEntryNew(entry: ChangelogEntry, lastViewedDate: string | null): boolean {
  return lastViewedDate !== null && entry.date > lastViewedDate;
}

export function hasNewChangelogEntries(
  entries: readonly ChangelogEntry[],
  lastViewedDate: string | null,
): boolean {
  return entries.some((entry) => isChangelogEntryNew(entry, lastViewedDate));
}

export function isChangelogVideo(address: unknown): boolean {
  return typeof address === "string" && /\.(webm|mp4)([?#].*)?$/i.test(address);
}
