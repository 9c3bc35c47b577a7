/*
 * Checks, without a browser, how relative links resolve to files of a skill and which paths may
 * appear in the viewer's address.
 */
import { expect, test } from "vitest";
import { skillFileSearch } from "./skill-file";
import { resolveSkillRelativeLink } from "./skill-links";

// Escapes are decoded before the path is walked, so "%2e%2e" climbs like "..", and a malformed one
// such as "100%.md" leads nowhere.
test.each([
  ["SKILL.md", "reference/api.md", "reference/api.md"],
  ["SKILL.md", "./scripts/run%20me.sh?x=1#top", "scripts/run me.sh"],
  ["SKILL.md", "../x.md", undefined],
  ["SKILL.md", "./", undefined],
  ["SKILL.md", "100%.md", undefined],
  ["SKILL.md", "%2e%2e/x.md", undefined],
  ["docs/guide.md", "../SKILL.md", "SKILL.md"],
  ["docs/a.md", "b.md#part", "docs/b.md"],
  ["docs/a.md", "../../x.md", undefined],
  ["docs/guide.md", "#usage", undefined],
  ["docs/guide.md", "/etc/x", undefined],
  ["docs/guide.md", "JavaScript:alert(1)", undefined],
  ["docs/guide.md", "https://korvel.example/b.md", undefined],
])("in %s, %s leads to %s", (filePath, address, file) => {
  expect(resolveSkillRelativeLink(address, filePath)).toBe(file);
});

// Only whole segments count as dots: "..a" and ".b" are ordinary names.
test.each([
  ["docs/a.md", "docs/a.md"],
  ["docs/..a/.b", "docs/..a/.b"],
  ["SKILL.md", undefined],
  ["..", undefined],
  ["docs/../../../users/me", undefined],
  ["./a.md", undefined],
])("the address of the file %s says %s", (path, file) => {
  expect(skillFileSearch(path)).toEqual({ file });
});
