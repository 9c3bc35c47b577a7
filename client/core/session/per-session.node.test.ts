/*
 * Checks that an atom made by perSession is back at its initial value once a session change is
 * announced.
 */
import { getDefaultStore } from "jotai";
import { expect, test } from "vitest";
import { perSession } from "./per-session";
import { announceSessionChange } from "./session-change";

test("the next person finds nothing of the last one's", () => {
  const search = perSession("");
  getDefaultStore().set(search, "salaries");
  announceSessionChange();
  expect(getDefaultStore().get(search)).toBe("");
});
