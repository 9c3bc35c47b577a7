/*
 * Checks that an event counts as a meeting through another guest or a usable link, and not
 * otherwise.
 */
import { expect, test } from "vitest";
import { isMeeting } from "./is-meeting";

const ME = "ana@northwind.example";

// The sole guest's address has a space and a capital, so the row passes only if both sides are
// normalised before they are compared.
test.each([
  ["others are invited", { guests: [{ email: ME }, { email: "ben@northwind.example" }] }, true],
  ["only I am invited", { guests: [{ email: " Ana@Northwind.example" }] }, false],
  [
    "nobody is invited, but it's held online",
    { guests: [], provider_data: online("https://x.example/1") },
    true,
  ],
  ["its link isn't one", { provider_data: online("javascript:alert(1)") }, false],
  ["nothing is known", {}, false],
])("an event counts as a meeting when %s: %s", (_, event, expected) => {
  expect(isMeeting(event, ME)).toBe(expected);
});

function online(hangoutLink: string) {
  return { raw: { hangoutLink } };
}
