import { expect, test } from "vitest";
import { WikiPage } from "./page-text";

const PAGE = `---
claims:
  - slug: opens
    text: It opens in [March].
  - Somebody's own note
---

We know that [it opens in \\[March\\]](wiki-claim:opens), and more.

[It opens in \\[March\\].](wiki-claim:opens)
`;

test("a claim leaves the record and its own line, and its words stay where they belong to a sentence", () => {
  const page = new WikiPage(PAGE);
  page.remove(page.find("it opens in [march]")?.slug ?? "");
  expect(page.toString()).toBe(`---
claims:
  - Somebody's own note
---

We know that it opens in \\[March\\], and more.

`);
});

test("a long page full of brackets holds nobody up", () => {
  const page = new WikiPage(PAGE + "[".repeat(300_000));
  page.remove("opens");
  expect(page.toString()).not.toContain("wiki-claim:");
});
