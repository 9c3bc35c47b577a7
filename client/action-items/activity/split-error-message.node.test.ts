/*
 * Pins down where `splitErrorMessage` cuts, in the order it tries: line break, label, sentence,
 * then sheer length.
 */
import { expect, test } from "vitest";
import { splitErrorMessage } from "./split-error-message";

/**
 * Its 57 characters exceed the 40 that a rest needs after a label or a sentence; "500" with its 3
 * doesn't.
 */
const LONG = "the document was changed by somebody else in the meantime";

test.each([
  [
    "a log after a blank line",
    " It is locked. Sorry.\n \nPUT /x\n\n423 ",
    "It is locked. Sorry.",
    "PUT /x\n\n423",
  ],
  ["a log in the next line", "It is locked\nPUT /x", "It is locked", "PUT /x"],
  ["what follows a label", `Request to Linear failed: ${LONG}`, "Request to Linear failed", LONG],
  ["no short remark after a label", "Request to Linear failed: 500", "Request to Linear failed: 500", null],
  ["what follows a sentence", `No luck! It seems ${LONG}`, "No luck!", `It seems ${LONG}`],
  ["no dot inside a name", "index.ts can't be read", "index.ts can't be read", null],
  ["nothing of nothing", "  ", "", null],
])("the details of a failure are %s", (_, message, summary, dump) => {
  expect(splitErrorMessage(message)).toEqual({ summary, dump });
});

test("a long text is cut between words, and a word without end is there as a whole", () => {
  // These are 549 characters, and the last space up to index 160 is at 158, so the summary has
  // 158.
  const text = "many words ".repeat(50).trim();
  const found = splitErrorMessage(text);
  expect(found.summary.length).toBeLessThan(200);
  expect(`${found.summary} ${found.dump}`).toBe(text);

  // Without a space the summary is 160 characters and an ellipsis, and the dump repeats the whole
  // word.
  const word = "x".repeat(500);
  const { summary, dump } = splitErrorMessage(word);
  expect(summary).toMatch(/^x+…$/);
  expect(summary.length).toBeLessThan(200);
  expect(dump).toBe(word);
});
