/*
 * Tests three things about action items: which differences count as changes to a Linear issue, how
 * an item reads as Markdown, and who may take back what an accepted item made. The inputs are
 * plain objects, so no editor or document is needed.
 */
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { actionItemToMarkdown } from "./action-item-to-markdown";
import { diffLinearIssueFields, hasLinearIssueChanges } from "./linear-changes";
import { isOthersToUndo } from "./who-may-undo";

test("an issue counts as changed by what people would call a change", () => {
  const reference = {
    title: "Status page",
    priority: null,
    state: "Todo",
    team: { key: "PLA" },
    team_with_properties: { labels: ["a", "b"] },
  };
  // Each field differs in form only: the title in case, the labels in order, the priority as
  // "no_priority" against null, and the project as null against nothing. Team and state sit under
  // other paths than in the reference.
  const update = {
    title: "status page",
    priority: "no_priority",
    team_with_properties: { team_key: "PLA", state: "Todo", labels: ["b", "a"] },
    project: null,
  };
  expect(hasLinearIssueChanges(update, reference)).toBe(false);
  const changes = diffLinearIssueFields(
    { ...update, project: { id: "p1" }, due_date: "2027-03-10" },
    reference,
  );
  // The reference has neither a project nor a due date, so each counts as null there and differs
  // from the new value.
  expect(Object.entries(changes).filter(([, isChanged]) => isChanged)).toEqual([
    ["project", true],
    ["due_date", true],
  ]);
});

test("an item is copied out as text that people read", () => {
  const copy = (action: ActionItem["action"]) => actionItemToMarkdown({ id: "one", action });
  const update = {
    type: "issue_update",
    title: "New",
    priority: "high",
    issue_reference: { identifier: "PLA-1", title: "Old" },
  };
  // The reference names no priority, yet the old value appears struck out as "No priority". Only
  // the beginning of the text is checked.
  expect(copy(update)).toMatch(
    /^## PLA-1 - Update\n\n### Title\n\n ~~Old~~ New\n\n\n\n- Priority: ~~No priority~~ High\n/,
  );
  const review = {
    type: "github_pull_request_review",
    pull_request_reference: { repo: "web", number: 7 },
    review_status: "approve",
    review_message: "Good",
    inline_comments: [{ path: "a.ts", line: 3, side: "RIGHT", comment: "" }],
  };
  // An inline comment with empty text is shown as removed, but keeps its path, line and side.
  expect(copy(review)).toBe(
    "## web 7 - Review\n\n### Status\n\napprove\n\n### Review message\n\nGood\n\n### Inline comments\n\n- a.ts:3 (RIGHT)\n\n  *removed*",
  );
  // A type that the formatter doesn't know comes out as the item's JSON.
  expect(copy({ type: "new_kind" })).toMatch(/^```json\n\{\n {2}"id": "one"/);
});

test.each([
  ["a canvas that a colleague made", { type: "canvas_create" }, true],
  ["a colleague's new folder", { type: "folder_upsert", folder_reference: null }, true],
  ["a colleague's edit of a text", { type: "canvas_edit" }, false],
  ["a colleague's change of an automation", { type: "agent_upsert", agent_reference: { id: "a" } }, false],
])("who takes back %s", (_, action, isOthers) => {
  const result = { status: "accepted", user: { id: "user_ana" } } as ActionItem["result"];
  const item: ActionItem = { id: "one", action, result };
  expect(isOthersToUndo(item, "user_ben")).toBe(isOthers);
  // Whoever accepted the item is never locked out, whatever its type.
  expect(isOthersToUndo(item, "user_ana")).toBe(false);
});
