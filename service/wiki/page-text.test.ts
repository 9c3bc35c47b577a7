/*
 * Checks that WikiPage keeps a page's record and its text in step, leaves alone what others wrote
 * there, and stays quick on huge or broken pages.
 */
import { expect, test } from "vitest";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { WikiPage } from "./page-text";

/**
 * The claim is linked twice, within a sentence and on a line of its own, and the last entry is no
 * claim. The doubled backslashes stand for single ones.
 */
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
  // Found despite the small letter and the missing full stop.
  page.remove(page.find("it opens in [march]")?.slug ?? "");
  expect(page.toString()).toBe(`---
claims:
  - Somebody's own note
---

We know that it opens in \\[March\\], and more.

`);
});

test("a long page full of brackets holds nobody up", () => {
  // Each bracket could begin a link, so a search from each to the end of the page would take far
  // too long.
  const page = new WikiPage(PAGE + "[".repeat(300_000));
  page.remove("opens");
  expect(page.toString()).not.toContain("wiki-claim:");
});

test("a record of countless names holds nobody up, and neither does one of countless faults", () => {
  const names = Array.from({ length: 50_000 }, (_, index) => `name${index}: x`).join("\n");
  const page = new WikiPage(`---\n${names}\n---\n`);
  page.add({ text: "It opens in March" });
  expect(new WikiPage(page.toString()).claims).toHaveLength(1);
  expect(() => new WikiPage(`---\na: {${",".repeat(300_000)}\n---\n`)).toThrow("can't be read");
});

test("a claim is contested where editors show it, and nothing else there changes its meaning", () => {
  const page = new WikiPage(`---
claims:
  - slug: "true"
    text: "null"
  - slug: twice
    text: Nobody sees this one
  - slug: " twice "
    text: 1.10
---
`);
  // The last claim whose trimmed slug fits is changed, here " twice ". Its text must stay "1.10"
  // and not become the number 1.1.
  expect(page.setStatus("twice", "contested")).toMatchObject({ text: "1.10", status: "contested" });
  const [node] = readDocument("legacy", canvasSchema, page.toString()).children;
  expect(node?.attrs.hiddenFields.claims).toEqual([
    { slug: "true", text: "null" },
    { slug: "twice", text: "Nobody sees this one" },
    { slug: " twice ", text: "1.10", status: "contested" },
  ]);
});
