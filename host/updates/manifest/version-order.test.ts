/*
 * Pins the order of application versions in both directions: parts compare as numbers, so 10 beats
 * 9, a dated build beats its plain version, and equal versions aren't newer than each other.
 */
import { expect, it } from "vitest";
import { compareAppVersions } from "./version-order";

it.each([
  { base: "1.9.9", candidate: "1.10.0", isNewer: true },
  { base: "1.10.0", candidate: "1.9.9", isNewer: false },
  { base: "1.0.0", candidate: "1.0.0", isNewer: false },
  { base: "1.0.0", candidate: "1.0.0-s20261119.1", isNewer: true },
  { base: "1.0.0-s20261119.2", candidate: "1.0.0-s20261119.10", isNewer: true },
  { base: "1.0.0-s20261119.9", candidate: "1.0.0-s20261120.0", isNewer: true },
  { base: "1.0.0-s20261119.1", candidate: "1.0.0", isNewer: false },
])("$candidate is newer than $base: $isNewer", ({ base, candidate, isNewer }) => {
  expect(compareAppVersions(base, candidate)).toBe(isNewer);
});
