/*
 * Checks the search over built-in skills and the shortening of counts as plain functions, without
 * a browser.
 */
import { expect, test } from "vitest";
import type { BuiltinSkill } from "@/api/types";
import { filterBuiltinSkills } from "./filter-builtin-skills";
import { formatCompactCount } from "./format-compact-count";

const skills: BuiltinSkill[] = [
  { skill_dir: "a", name: "Summary", required_connectors: [{ name: "Google Calendar" }], files: [] },
  { skill_dir: "b", name: "Words", description: "Says it in a plain SUMMARY", files: [] },
  { skill_dir: "c", name: "Charts", files: [] },
];

// Blanks are trimmed to an empty string, which every text contains, so all three are found. The
// word summary hits the name of a and the description of b, whatever the case; calendar hits only
// a connector's name.
test.each([
  ["  ", "abc"],
  [" sumMary ", "ab"],
  ["calendar", "a"],
  ["lost", ""],
])("of the built-in skills, %j finds %j", (query, found) => {
  expect(
    filterBuiltinSkills(skills, query)
      .map(({ skill_dir }) => skill_dir)
      .join(""),
  ).toBe(found);
});

test("large counts are shortened", () => {
  expect([950, 1234, 15_000, 2_500_000].map(formatCompactCount)).toEqual(["950", "1.2K", "15K", "2.5M"]);
});
