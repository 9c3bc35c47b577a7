/*
 * Runs the GitHub cards from action to node tree and checks names, links, fields and buttons. The
 * fixtures build on each other: ISSUE is the state on GitHub, PULL_REQUEST varies it, and create,
 * update and newRequest turn these into actions whose values a test can override. Two tests look
 * at the whole rather than at a part: one rebuilds the action from an untouched card, the other
 * feeds in malformed actions and expects no logged errors.
 */
import { expect, test, vi } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardParts, cardTexts, fieldFor } from "@/client/testing/card-parts";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { comparisonAddress } from "./github-address";

type Action = ActionItem["action"];

const GITHUB = "https://github.example/northwind/importer";
/**
 * Its url differs from those of the issue and the thread, so a test can tell which address a
 * header chose.
 */
const MADE = { status: "accepted", url: `${GITHUB}/made` } as const;

const ISSUE = {
  identifier: "importer#418",
  url: `${GITHUB}/issues/418`,
  repo: "northwind/importer",
  title: "Tables get lost",
  description: "In old plans.",
  state: "OPEN",
  assignees: ["ben"],
  labels: ["bug", "parser"],
  issue_type: "Bug",
};
/**
 * The url is inherited from ISSUE, which is why the rows about pull requests below still expect
 * ISSUE.url.
 */
const PULL_REQUEST = { ...ISSUE, identifier: "importer#482", type: "pull_request" };
/**
 * Drops what identifies the issue and keeps the values an action can set. An update names its
 * issue through issue_reference and has no repo of its own; create adds the repo back.
 */
const { identifier: _, url: __, repo: ___, ...VALUES } = ISSUE;
/**
 * Differs from ISSUE in the case of title and state and in the order of labels. None of these
 * counts as a change, so an update to SAME is called "Existing issue".
 */
const SAME = { ...VALUES, title: "TABLES get lost", state: "open", labels: ["parser", "bug"] };

const create: Action = { type: "github_issue_create", ...VALUES, repo: ISSUE.repo };
/**
 * The given values are spread after the defaults and win over them, while issue_reference comes
 * last and can't be replaced through values.
 */
const update = (values: object, issue_reference: Record<string, unknown> = ISSUE): Action => ({
  type: "github_issue_update",
  ...VALUES,
  ...values,
  issue_reference,
});
const newRequest = (values: object = {}): Action => ({
  type: "github_pull_request_create",
  repo: ISSUE.repo,
  base_branch: "main",
  head_branch: "fix/tables",
  creation_mode: "open",
  ...values,
});

// An undefined link means that the header has none. The row with requested_reviewers starts from
// SAME, so that field alone turns "Existing" into "Update". The row with a result of MADE still
// leads to ISSUE.url, since an update prefers the address of what it changes, whereas a creation
// leads to MADE.url.
test.each<[name: string, link: string | undefined, action: Action, more?: Partial<ActionItem>]>([
  ["importer#418 • Update issue", ISSUE.url, update({ title: "New" })],
  ["importer#418 • Existing issue", ISSUE.url, update(SAME)],
  ["importer#482 • Existing pull request", ISSUE.url, update(SAME, PULL_REQUEST)],
  [
    "importer#482 • Update pull request",
    ISSUE.url,
    update({ ...SAME, requested_reviewers: ["ana"] }, PULL_REQUEST),
  ],
  ["importer#482 • Updated pull request", ISSUE.url, update(SAME, PULL_REQUEST), { result: MADE }],
  ["Create new issue", undefined, create, { result: { status: "rejected" } }],
  ["northwind/importer#New issue • Created", MADE.url, create, { result: MADE }],
  ["northwind/importer#9 • Created", MADE.url, create, { result: { ...MADE, label: "9" } }],
  ["Create PR in northwind/importer", undefined, newRequest()],
  [
    "Create draft PR in northwind/importer",
    MADE.url,
    newRequest({ creation_mode: "draft" }),
    { result: MADE },
  ],
  ["importer#418 • Comment", ISSUE.url, { type: "github_issue_comment", issue_reference: ISSUE }],
  [
    "importer#482 • Review Reply",
    `${GITHUB}/thread`,
    {
      type: "github_review_thread_reply",
      pr_reference: PULL_REQUEST,
      review_thread_reference: { url: `${GITHUB}/thread` },
    },
  ],
])("a card is called “%s” and leads to %s", (name, link, action, more) => {
  const card = buildTestCard(action, more);
  expect(cardTexts(card)[0]).toBe(name);
  // The search is narrowed to the header because other parts of a card can hold links too, such as
  // the comparison of a pull request.
  const heading = cardParts(card, "zr_layout").find(
    ({ attrs }) => attrs.className === "zr_action_item_header",
  );
  expect(heading && cardParts(heading, "zr_link")[0]?.attrs.href).toBe(link);
});

test("a pull request counts its files, names each, and leads to the comparison of any two branches", () => {
  const file = { filename: "tables.ts", lines_added: 64, lines_deleted: 12 };
  const card = buildTestCard(newRequest({ files_changed: [file], lines_added: 64, lines_deleted: 12 }));
  expect(cardTexts(card)).toEqual(expect.arrayContaining(["1 file changed,", "+64", "-12"]));
  expect(cardParts(card, "zr_layout").map(({ attrs }) => attrs.tooltip)).toContain("tables.ts +64 -12");
  // The same file twice counts as two: entries are counted, not distinct names.
  expect(cardTexts(buildTestCard(newRequest({ files_changed: [file, file] })))).toContain("2 files changed,");
  expect(cardTexts(buildTestCard(newRequest()))).toContain("0 files changed,");
  // Slashes in branch names stay as they are, while "?", "#" and "%" become %3F, %23 and %25. Left
  // alone, the "#" would cut off the rest of the address as a fragment.
  expect(comparisonAddress("a/b", "main", "fix/why?-#418-50%")).toBe(
    "https://github.com/a/b/compare/main...fix/why%3F-%23418-50%25",
  );
});

test("what is merged stays merged, and a state that is only written otherwise is none that changes", () => {
  const merged = fieldFor(
    buildTestCard(update({ state: "MERGED" }, { ...PULL_REQUEST, state: "MERGED" })),
    "state",
  );
  expect(merged).toMatchObject({ readOnly: true, selectedOption: { key: "MERGED", label: "Merged" } });
  // The reference says "OPEN" and the action "open". The field takes over the action's spelling as
  // its reference value, so that the two compare as equal.
  const open = fieldFor(buildTestCard(update({ state: "open" })), "state");
  expect(open).toMatchObject({ readOnly: false, referenceOptionValue: "open" });
});

/**
 * The first comment has an address that can't be followed and the second a good one, and the pull
 * request's url ends in a slash. Together they cover the fallback link and the trimming of that
 * slash.
 */
const REVIEW: Action = {
  type: "github_pull_request_review",
  pull_request_reference: { ...PULL_REQUEST, url: `${GITHUB}/pull/482/` },
  review_status: "APPROVE",
  review_message: "Good",
  inline_comments: [
    { path: "a.ts", line: 4, side: "RIGHT", comment: "One", url: "javascript:alert(1)" },
    { path: "b.ts", line: 2, side: "LEFT", comment: "Two", url: `${GITHUB}/r2` },
  ],
};

test("comments in a review lead to their lines and can be removed until it is submitted", () => {
  const card = buildTestCard(REVIEW);
  expect(cardTexts(card)).toEqual(expect.arrayContaining(["a.ts:4", "b.ts:2 (before the change)"]));
  // The first link belongs to the header and is skipped; the others follow the order of the
  // comments.
  const [, ...links] = cardParts(card, "zr_link").map(({ attrs }) => attrs.href);
  // The first comment falls back to the files page, with a single slash before "files". The second
  // keeps its own address.
  expect(links).toEqual([`${GITHUB}/pull/482/files`, `${GITHUB}/r2`]);
  expect(cardParts(card, "zr_icon_button")).toHaveLength(2);
  expect(cardParts(buildTestCard(REVIEW, { result: MADE }), "zr_icon_button")).toHaveLength(0);
});

test.each<Action>([create, update({ title: "New" }), newRequest(), REVIEW])(
  "a card that nobody touched proposes what was proposed: $type",
  (action) => {
    // Defaults that a card fills in for display must not leak into the action, or this comparison
    // fails.
    expect(rebuildActionItemFromFields(buildTestCard(action))?.action).toEqual(action);
  },
);

test.each([
  "github_issue_create",
  "github_issue_update",
  "github_issue_comment",
  "github_pull_request_create",
  "github_pull_request_review",
  "github_review_thread_reply",
])("what a model left out or wrote in another kind still makes the card of %s", (type) => {
  // Covers a null entry, a string where an object belongs, and a string where a list belongs.
  const odd = {
    files_changed: [null],
    inline_comments: [null, "one"],
    labels: "bug",
  };
  // Must be set up before the cards are built, or errors logged during building would go unseen.
  const log = vi.spyOn(console, "error");
  buildTestCard({ type, ...odd });
  // With nothing but a type, every path the card reads is absent, including the nested references.
  buildTestCard({ type });
  expect(log).not.toHaveBeenCalled();
});
