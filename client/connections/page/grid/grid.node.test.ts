/*
 * Checks the plain functions behind the grid without rendering anything: what a card tells, when
 * and where Claude Code appears, how cards keep their keys, and which connection a link opens. The
 * cases vary one base connector by spreading a few fields over it, so each row shows just what
 * makes the difference.
 */
import { expect, test } from "vitest";
import type { Connection } from "@/api/types";
import { claudeCodeGridItem } from "@/client/things/connection/connection";
import { findAutoOpened } from "./auto-open";
import { connectionCardState } from "./connection-card-state";
import { fitsClaudeCode, gridItemKeys, withClaudeCode } from "./grid-items";

/**
 * Enabled, not connected and not shared, which makes "available" the starting point of the cases.
 * The asterisks and the full stop in the description are there to show that the status drops them.
 */
const linear: Connection = {
  name: "Linear",
  slug: "linear",
  description: "Read and create **issues**.",
  enabled: true,
  connected: false,
};
/**
 * The owner has an email and no name, so the texts below name the email.
 */
const share = { owner: { id: "ben", email: "ben@x.example" }, granted: true, available: true };

// Each row holds a title, the fields that differ from the base, and the part of the state to
// expect. The rows that combine fields pin down precedence: a share that is no longer granted, or
// not available, warns even though connected is true.
test.each<[string, Partial<Connection>, Partial<ReturnType<typeof connectionCardState>>]>([
  ["can be connected", {}, { mark: "available", status: "Read and create issues" }],
  ["is recommended", { is_recommended: true }, { mark: "available", status: undefined }],
  ["is connected", { connected: true }, { mark: "connected", status: undefined }],
  [
    "must be connected again, recommended or not",
    { connected: true, should_reauthorize: true, is_recommended: true, reauthorize_description: "Sign in." },
    { mark: "warning", status: "Sign in", tooltip: "Sign in" },
  ],
  [
    "is switched off",
    { enabled: false, disabled_reason: "Not for us." },
    { mark: "disabled", tooltip: "Not for us." },
  ],
  ["is shared", { share }, { mark: "available", status: "Shared by ben@x.example" }],
  ["is shared and added", { share, connected: true }, { mark: "connected" }],
  [
    "is shared no longer, though it was added",
    { share: { ...share, granted: false }, connected: true },
    { mark: "warning", status: "No longer shared with you" },
  ],
  [
    "waits for its owner",
    { share: { ...share, available: false }, connected: true },
    { mark: "warning", tooltip: "ben@x.example needs to reconnect it before it can be used." },
  ],
])("a card tells what %s", (_, difference, state) => {
  // toMatchObject wants an expected key to exist even if its value is undefined. The status put in
  // first supplies that key, and a status from the state, spread after it, replaces it.
  expect({ status: undefined, ...connectionCardState({ ...linear, ...difference }) }).toMatchObject(state);
});

// Columns are query, filter, categories, installed and the expected answer. The query must be a
// part of "claude code", not the other way round: "Claude" fits after lowercasing, while "claude
// code mcp" is longer than the name and does not.
test.each([
  ["Claude", "all", [], false, true],
  ["c", "all", ["ai"], false, true],
  ["claude code mcp", "all", [], false, false],
  ["", "all", ["design"], false, false],
  ["", "connected", [], false, false],
  ["", "connected", [], true, true],
  ["", "available", [], true, false],
] as const)("a search for %o in %s %o finds Claude Code where it belongs", (...search) => {
  const [query, activeFilter, activeCategories, isInstalled, fits] = search;
  expect(fitsClaudeCode({ query, activeFilter, activeCategories, isInstalled })).toBe(fits);
});

test("Claude Code comes fifth, or first among few", () => {
  // Five connections are more than four, so the card goes in at index 4. With one taken away, four
  // are not more than four, and it goes to index 0.
  const many = Array.from({ length: 5 }, () => linear);
  expect(withClaudeCode(many).indexOf(claudeCodeGridItem)).toBe(4);
  expect(withClaudeCode(many.slice(1)).indexOf(claudeCodeGridItem)).toBe(0);
});

test("a card stays what it is when its connector gets an account", () => {
  // Without a share the id stays out of the key, so the connector has "conn-linear--0" both before
  // and after it gets an account. Two accounts are told apart by the count at the end, 0 and 1.
  const offered = gridItemKeys([linear, claudeCodeGridItem]);
  const account = { ...linear, id: "account_1", connected: true };
  expect(gridItemKeys([account, claudeCodeGridItem])).toEqual(offered);
  expect(new Set(gridItemKeys([account, { ...account, id: "account_2" }])).size).toBe(2);
});

test("a link opens one account, and nothing that a form connects", () => {
  // Both accounts have the same slug, so only the order or the id can decide between them.
  const accounts = ["1", "2"].map((id) => ({ ...linear, id, connected: true }));
  expect(findAutoOpened(accounts, { slug: "linear" })?.id).toBe("1");
  expect(findAutoOpened(accounts, { slug: "linear", connectionId: "2" })?.id).toBe("2");
  // An id that matches no account opens nothing; there is no falling back to the first account of
  // that slug.
  expect(findAutoOpened(accounts, { slug: "linear", connectionId: "3" })).toBeUndefined();
  // Has the slug that the link asks for, but its data is of the api_key type, and the search
  // passes over it.
  const key: Connection = { ...linear, data: { type: "api_key", api_key: {} } };
  expect(findAutoOpened([key], { slug: "linear" })).toBeUndefined();
});
