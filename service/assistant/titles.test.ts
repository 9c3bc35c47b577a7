/*
 * Pins down how titleOf turns a first question into a title, by pairs of both and by one very long
 * input.
 */
import { expect, test } from "vitest";
import { titleOf } from "./titles";

// The long draft is cut at 80 characters to “autumn, and for t”; the half word, the loose “and
// for” and the comma go before “…” is added.
test.each([
  ["[Week in review](http://localhost/agents/memo_1) Why did it fail?", "Why did it fail"],
  ["[Week in review](http://localhost/agents/memo_1)", "Week in review"],
  ["Which of our prices changed? Look at the table", "Which of our prices changed"],
  ["Write a page about how we release. It is for those who join us", "Write a page about how we release"],
  ["Plan our week in Lisbon\n\n- flights\n- rooms", "Plan our week in Lisbon"],
  ["Look at v1.2 first, please", "Look at v1.2 first, please"],
  [
    "Draft the invitation for teams that joined the waiting list in autumn, and for the ones who came later",
    "Draft the invitation for teams that joined the waiting list in autumn…",
  ],
  ["What do we compare it with?", "What do we compare it with"],
  ["compare it with [the plan](/m/1), please", "Compare it with the plan, please"],
])("a chat that begins with %j is called %s", (question, title) => {
  expect(titleOf(question)).toBe(title);
});

// A pattern that tried every bracket anew against all the rest would run past the test's time
// limit.
test("a long question full of brackets holds nobody up", () => {
  expect(titleOf(`Why? ${"[".repeat(400_000)}`)).toBe("Why");
});
