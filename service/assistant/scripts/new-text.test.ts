/*
 * Checks newTextFor on one sample canvas and a few tiny texts: which passage it picks, what it
 * puts there, and which sentence it gives back when it can't change anything. A plain string as
 * result means there is no change, so the tests that go on to apply one throw on a string first.
 * They apply it with text.replace, which hits the first place where the old words stand.
 */
import { expect, test } from "vitest";
import { newTextFor } from "./new-text";

/**
 * Frontmatter, heading, code block and list hold several sentences too, so picking one of them by
 * mistake shows up in the cases below. Two paragraphs count: the one about March and the one about
 * costs.
 */
const TEXT = `---
title: Plan. For all.
---

# The plan. In short

We open in March. Forty teams come. They write twice.

\`\`\`sh
npm start

Not a paragraph. At all.
\`\`\`

- A point. With more

Costs stay the same. $& and more.`;

test.each([
  ["Rewrite the first paragraph", "We open in March.\n\n- Forty teams come.\n- They write twice."],
  ["shorten the last paragraph please", "Costs stay the same."],
  ["Change the second paragraph to “Costs fall.”", "Costs fall."],
  ["Can you improve this paragraph?", "We open in March.\n\n- Forty teams come.\n- They write twice."],
])("%s", (question, after) => {
  expect(newTextFor(question, TEXT)).toMatchObject({ after });
});

test("a whole text gets shorter without losing its code and lists", () => {
  const change = newTextFor("Make it shorter", TEXT);
  if (typeof change === "string") throw new Error(change);
  // A function's result is put in literally, while a replacement string would have patterns such
  // as $& expanded.
  expect(TEXT.replace(change.before, () => change.after)).toBe(
    TEXT.replace(" Forty teams come. They write twice.", "").replace(" $& and more.", ""),
  );
});

test("a paragraph changes whose words stand further up, too", () => {
  // "We open soon" stands in the heading and in the first paragraph already, so replacing those
  // words alone would hit the heading. The change has to begin at "We open soon, in March." to be
  // found in the right place.
  const text = "# We open soon\n\nWe open soon, in March.\n\nWe open soon\n\nTell all.";
  const change = newTextFor("Change the second paragraph to: Not yet", text);
  if (typeof change === "string") throw new Error(change);
  expect(text.replace(change.before, () => change.after)).toBe(
    "# We open soon\n\nWe open soon, in March.\n\nNot yet\n\nTell all.",
  );
});

test.each([
  ["Rewrite it", "# Only a heading", "no paragraph"],
  ["Shorten the third paragraph", "One. More.\n\nTwo.", "only 2 paragraphs"],
  ["Make it shorter", "One sentence.", "one sentence already"],
])("%s: says why it can't in %j", (question, text, why) => {
  expect(newTextFor(question, text)).toContain(why);
});
