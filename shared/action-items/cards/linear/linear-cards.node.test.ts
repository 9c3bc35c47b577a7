/*
 * Checks the Linear cards from both sides: what they show for an action, and which action comes
 * back from their fields. The first half looks at names, links and the values that pickers are
 * compared with. The second half runs cards through rebuildActionItemFromFields, so that an
 * untouched card yields its action unchanged and an emptied picker yields null. The fixtures build
 * on one another, so a change to ISSUE reaches almost all issue tests.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardFrame, fieldFor } from "@/client/testing/card-parts";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { EMPTY_REFERENCE, NO_REFERENCE } from "@/shared/document/schema/action-items/field-nodes";

type Action = ActionItem["action"];

const LINEAR = "https://linear.example";
const ACCEPTED = { status: "accepted", url: `${LINEAR}/made` } as const;
const REJECTED = { status: "rejected" } as const;

const ISSUE = {
  title: "Cells can't be merged",
  description: "People lose them.",
  team_with_properties: { team_key: "EDT", state: "Todo", labels: ["Tables", "Bug"] },
  priority: "high",
};
/**
 * The issue as it stands in Linear, with the same values as ISSUE, so that an update differs only
 * where it overrides them.
 */
const REFERENCE = {
  ...ISSUE,
  identifier: "EDT-1",
  url: `${LINEAR}/EDT-1`,
  team: { key: "EDT" },
  state: "Todo",
};
/**
 * Changes the priority from "high" to "urgent" and nothing else.
 */
const UPDATE = { type: "issue_update", ...ISSUE, priority: "urgent", issue_reference: REFERENCE };
/**
 * Differs from the reference in the title's capitals and the order of the labels only. The
 * expected header "EDT-1 • Issue" pins that neither counts as a change.
 */
const SAME = {
  ...UPDATE,
  title: "CELLS can't be merged",
  priority: "high",
  team_with_properties: { ...ISSUE.team_with_properties, labels: ["Bug", "Tables"] },
};
const CREATE = { type: "issue_create", ...ISSUE };
const PROJECT = { name: "Spring", url: `${LINEAR}/spring` };

// The same SAME action is named "Issue" without a result and "Updated issue" with one, even a
// rejected one. The accepted comment still leads to its issue and not to the result's address.
test.each<[name: string, link: string | undefined, action: Action, more?: Partial<ActionItem>]>([
  ["EDT-1 • Update issue", `${LINEAR}/EDT-1`, UPDATE],
  ["EDT-1 • Issue", `${LINEAR}/EDT-1`, SAME],
  ["EDT-1 • Updated issue", `${LINEAR}/EDT-1`, SAME, { result: REJECTED }],
  ["Create new issue", undefined, CREATE, { result: REJECTED }],
  ["New issue • Created", `${LINEAR}/made`, CREATE, { result: ACCEPTED }],
  ["EDT-9 • Created", `${LINEAR}/made`, CREATE, { result: { ...ACCEPTED, label: "EDT-9" } }],
  ["Two issues", undefined, CREATE, { display_header: "Two issues" }],
  [
    "EDT-1 • Comment",
    `${LINEAR}/EDT-1`,
    { type: "issue_comment", issue_reference: REFERENCE, comment: "Yes" },
    { result: ACCEPTED },
  ],
  ["Spring • Project update", `${LINEAR}/spring`, { type: "linear_project_update_post", project: PROJECT }],
  [
    "Spring • Edit project update",
    `${LINEAR}/post`,
    {
      type: "linear_project_update_post",
      project: PROJECT,
      project_update_reference: { url: `${LINEAR}/post` },
    },
  ],
])("a card is called “%s” and leads to %s", (name, link, action, more) => {
  const card = buildTestCard(action, more);
  expect(cardFrame(card)).toMatchObject({ name, link });
});

test("an issue's card sets what changes off from the issue as it is, also where that has nothing yet", () => {
  const project = { id: "p1", name: "Spring" };
  const update = buildTestCard({ ...UPDATE, project });
  expect(fieldFor(update, "priority")?.referenceOptionValue).toBe("high");
  // REFERENCE has no project, so the update compares with an empty value, while a new issue has
  // nothing to compare with. The two constants must stay distinct for a first project to show as a
  // change.
  expect(fieldFor(update, "project.id")?.referenceOptionValue).toBe(EMPTY_REFERENCE);
  expect(fieldFor(buildTestCard({ ...CREATE, project }), "project.id")?.referenceOptionValue).toBe(
    NO_REFERENCE,
  );
});

test("a changed initiative keeps its owner unless the change names another one or none", () => {
  const action = { type: "linear_initiative_update", initiative: { owner_email: "ana@northwind.example" } };
  // Adds to the action, so an empty object stands for a change that says nothing of the owner.
  const ownerOf = (more: object) =>
    fieldFor(buildTestCard({ ...action, ...more }), "owner_email")?.selectedOption;
  expect(ownerOf({})?.key).toBe("ana@northwind.example");
  // An explicit null has to win over the owner that the initiative has now.
  expect(ownerOf({ owner_email: null })).toBeNull();

  // Copies the card with every select emptied, as if somebody had cleared them. Text nodes are
  // handed back as they are, because ProseMirror's type.create can't make them.
  const without = (node: Node): Node => {
    if (node.type.name === "zr_select") return node.type.create({ ...node.attrs, selectedOption: null });
    return node.isText ? node : node.type.create(node.attrs, node.children.map(without));
  };
  const emptied = rebuildActionItemFromFields(without(buildTestCard(action)));
  // The action had no owner_email at first. Clearing the implied owner must write null, as leaving
  // the key out would mean that the owner stays.
  expect(emptied?.action).toEqual({ ...action, owner_email: null });
});

// The cases hold what is easily lost on the way through the fields: Markdown with its own list and
// bold signs, an underscore within a word, an explicit null, an empty list, and present values
// that a card implies but must not write into the change.
test.each<Action>([
  { ...UPDATE, description: "* one\n* two\n\n__bold__", assigned_to: null },
  { type: "linear_customer_request_upsert", customer: { id: "c1", name: "Fjord" }, body: "a_b" },
  {
    type: "linear_document_create",
    title: "New",
    initiative: { id: "i1", name: "Grow", color: "#fff", icon: "Flag" },
  },
  {
    type: "linear_initiative_update",
    initiative: { owner_email: "ana@x.example", target_date: "2027-02-01" },
  },
  { type: "linear_project_upsert", name: "New", team_keys: ["EDT"], labels: [], target_date: "2027-02-01" },
])("a card that nobody touched proposes what was proposed: $type", (action) => {
  expect(rebuildActionItemFromFields(buildTestCard(action))?.action).toEqual(action);
});

test("what a model left out or wrote in another kind still makes a card", () => {
  // Each value is of a wrong kind: numbers for texts, a text for an object, null for the rest.
  // Building must not throw, and the header falls back to its plain name, with no identifier
  // before "Update issue".
  const odd = { title: 5, description: null, project: "Spring", team_with_properties: null, priority: 2 };
  expect(cardFrame(buildTestCard({ type: "issue_create", ...odd })).name).toBe("Create new issue");
  expect(cardFrame(buildTestCard({ type: "issue_update", ...odd })).name).toBe("Update issue");
});
