/*
 * Pins down how changelog text becomes entries, what counts as news, and which addresses are
 * rewritten or played as videos.
 */
import { expect, test } from "vitest";
import {
  groupChangelogByMonth,
  hasNewChangelogEntries,
  isChangelogVideo,
  parseChangelog,
  rewriteChangelogImagePaths,
} from "./parse-changelog";

test("entries begin at dated headings, and the newest comes first", () => {
  const text = [
    "A note to writers",
    "# 2026-03-30 Plain title ",
    "First line",
    "## Deeper heading",
    "# No date",
    "Lost with its heading",
    "# 2026-04-02 [Linked](https://korvel.example/news)",
    "# 2026-04-02 [Not](a link) because of this",
  ].join("\n");
  // Only "# " at the start of a line opens a section, so the deeper heading stays in the
  // description. The undated section is dropped with its text. A link counts only if it fills the
  // rest of the heading; otherwise the brackets stay in the title. Entries of one day keep their
  // order.
  expect(parseChangelog(text)).toEqual([
    { date: "2026-04-02", title: "Linked", link: "https://korvel.example/news", description: "" },
    { date: "2026-04-02", title: "[Not](a link) because of this", link: undefined, description: "" },
    {
      date: "2026-03-30",
      title: "Plain title",
      link: undefined,
      description: "First line\n## Deeper heading",
    },
  ]);
});

test("news is what came after the last look, and none for who never looked", () => {
  const entries = parseChangelog("# 2026-04-02 B\n# 2026-03-30 A");
  expect(hasNewChangelogEntries(entries, "2026-04-01")).toBe(true);
  // An entry of the very day of the last look is not new.
  expect(hasNewChangelogEntries(entries, "2026-04-02")).toBe(false);
  expect(hasNewChangelogEntries(entries, null)).toBe(false);
  expect(groupChangelogByMonth(entries).map(({ label }) => label)).toEqual(["April 2026", "March 2026"]);
});

test("pictures come from the product's site", () => {
  const text = `![A](/images/changelog/a.png) <img src='/images/changelog/b.png'> /images/changelog/c.png`;
  // The bare path at the end stays, as it follows neither "](" nor src=. The site's closing slash
  // is not doubled.
  expect(rewriteChangelogImagePaths(text, "https://korvel.example/")).toBe(
    "![A](https://korvel.example/images/changelog/a.png) <img src='https://korvel.example/images/changelog/b.png'> /images/changelog/c.png",
  );
});

test.each([
  ["/a.MP4?v=1", true],
  ["/a.webm", true],
  ["/a.mp4.png", false],
  [undefined, false],
])("%s is a video: %s", (address, expected) => {
  expect(isChangelogVideo(address)).toBe(expected);
});
