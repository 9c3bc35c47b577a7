import { expect, test } from "vitest";
import { titleOf } from "./titles";

test.each([
  ["[Week in review](http://localhost/agents/memo_1) Why did it fail?", "Why did it fail"],
  ["[Week in review](http://localhost/agents/memo_1)", "Week in review"],
  ["Which of our prices changed? Look at the table", "Which of our prices changed"],
  ["Propose an automation that writes the report", "Propose an automation that writes"],
  ["What do we compare it with?", "What do we compare it with"],
  ["compare it with [the plan](/m/1), please", "Compare it with the plan, please"],
])("a chat that begins with %j is called %s", (question, title) => {
  expect(titleOf(question)).toBe(title);
});

test("a long question full of brackets holds nobody up", () => {
  expect(titleOf(`Why? ${"[".repeat(400_000)}`)).toBe("Why");
});
