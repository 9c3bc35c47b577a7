/*
 * Parses the bundled changelog once, when the module loads, and remembers in page storage how far
 * somebody has read.
 */
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import { env } from "@/shared/env/page-env";
import changelogMarkdown from "./changelog.md?raw";
import { groupChangelogByMonth, parseChangelog, rewriteChangelogImagePaths } from "./parse-changelog";

const LAST_VIEWED_KEY = "changelog-last-viewed";

export const changelogEntries = parseChangelog(
  rewriteChangelogImagePaths(changelogMarkdown, env.KORVEL_MARKETING_BASE_URL),
);
export const changelogMonths = groupChangelogByMonth(changelogEntries);
/**
 * The first entry is the newest because the parser sorts them; null if there are none.
 */
export const newestChangelogDate = changelogEntries[0]?.date ?? null;

export function getChangelogPreviewEntries(count: number) {
  return changelogEntries.slice(0, count);
}

/** The newest entry that somebody at this machine has seen. */
export function getChangelogLastViewed(): string | null {
  return getStorageItem<string>({ key: LAST_VIEWED_KEY });
}

export function storeChangelogLastViewed(): void {
  // Stores the newest entry's date, not today's, so an entry added later with a date before today
  // still counts as news.
  if (newestChangelogDate) setStorageItem({ key: LAST_VIEWED_KEY, value: newestChangelogDate });
}
