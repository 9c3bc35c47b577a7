/*
 * Checks how shares are searched, grouped by connection and put into words, using one full share
 * that the cases copy and change.
 */
import { expect, test } from "vitest";
import type { ConnectionShare } from "@/api/types";
import { describeShareGroup, groupShares, shareGroupTitle } from "./share-groups";

const [ben, mila] = ["ben", "mila"].map((id) => ({ id }));
const share: ConnectionShare = {
  id: "1",
  connection_id: "warehouse",
  name: "Warehouse",
  label: "GitHub import",
  owner: { id: "ana" },
  grantees: [{ grantee_type: "organization" }],
  installed_users: [],
  policy: { system_overrides: [] },
};

test("shares are found by name and label, whatever blanks stand around the words", () => {
  // The null label must neither break the search nor hide the share when nothing is searched for.
  const other = { ...share, id: "2", connection_id: "crm", name: "CRM", label: null };
  // " Git " becomes "git", which is found in the label "GitHub import" but not in "CRM".
  expect(groupShares([other, share], " Git ")).toEqual([[share]]);
  expect(groupShares([other, share])).toEqual([[other], [share]]);
});

test("one share tells for whom it is, several how many there are, and nobody counts twice", () => {
  // The filter narrows the type, as destructured array items may be undefined to the compiler.
  const alone = { ...share, installed_users: [ben, mila].filter((user) => user !== undefined) };
  expect(shareGroupTitle([share])).toBe("Warehouse · GitHub import");
  expect(describeShareGroup([share])).toBe("Shared with everyone");
  expect(shareGroupTitle([alone, alone])).toBe("Warehouse");
  // Both shares list ben and mila, four ids in all, but a set of them holds two.
  expect(describeShareGroup([alone, alone])).toBe("2 shares · 2 added");
});
