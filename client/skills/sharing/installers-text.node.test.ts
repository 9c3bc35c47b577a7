/*
 * Checks the sentence about a skill's users for one, two and three of them, where the first is the
 * reader, somebody else or unknown.
 */
import { expect, test } from "vitest";
import { installersText } from "./installers-text";

const ana = { id: "ana", full_name: "Ana Ruiz" };
/**
 * Without a full name, the email stands in for it.
 */
const ben = { id: "ben", full_name: null, email: "ben@northwind.example" };

test.each([
  [1, ana, "Used only by you"],
  [1, { ...ben, full_name: "Ben Okafor" }, "Ben uses this skill"],
  [1, undefined, "1 person uses this skill"],
  [2, undefined, "2 people use this skill"],
  [2, ben, "ben@northwind.example and 1 other use this skill"],
  [3, ana, "You and 2 others use this skill"],
])("%i installers, of whom %j is known", (count, first, text) => {
  expect(installersText(count, first, "ana")).toBe(text);
});
