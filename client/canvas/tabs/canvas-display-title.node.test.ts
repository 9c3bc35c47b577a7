/*
 * Pins down how a canvas gets its name from markdown, and what stands in where no heading has any
 * text.
 */
import { expect, test } from "vitest";
import { canvasDisplayTitle } from "./canvas-display-title";

// In the second case a line of backticks stands inside a tilde fence and must not close it.
test.each([
  ["```\n# In code\n```\n\n# Plan", "Plan"],
  ["~~~\n```\n# In code\n~~~\n# Plan", "Plan"],
  ["# A **bold** [link](https://example.com) and `code` #", "A bold link and code"],
  ["#\n# ![](a.png)\r\n   # Third", "Third"],
  ["## Second level\n#hashtag\n    # Indented code", "Title"],
  [null, "Title"],
])("%j is called %s", (content, title) => {
  expect(canvasDisplayTitle({ content, title: " Title " })).toBe(title);
});

test("a canvas without heading and title still has a name", () => {
  expect(canvasDisplayTitle({ content: "Text", title: " " })).toBe("Untitled canvas");
});
