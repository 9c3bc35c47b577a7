/*
 * Checks both wordings of a version's label against a fixed clock, so that neither names the
 * version twice.
 */
import { expect, test } from "vitest";
import { formatVersionHistoryLine, getVersionLabel } from "./version-label";

const NOW_MS = Date.parse("2027-01-01T12:00:00Z");
/**
 * Thirty seconds before NOW_MS, so under the minute within which the age reads "just now".
 */
const VERSION = { version: 3, modifiedAt: "2027-01-01T11:59:30Z" };

test.each([
  [{}, "Version 3 · just now", "Version 3 · just now"],
  [{ authorName: "Ana Ruiz" }, "Ana Ruiz · just now", "Version 3 · Ana Ruiz · just now"],
  [{ authoredVia: "korvel" }, "Korvel · just now", "Version 3 · Korvel · just now"],
] as const)("a version by %o is named once", (author, label, line) => {
  const version = { ...VERSION, ...author };
  expect([getVersionLabel(version, NOW_MS), formatVersionHistoryLine(version, NOW_MS)]).toEqual([
    label,
    line,
  ]);
});
