/*
 * Defines the one card for making and for editing a Linear issue. The action's type decides
 * header, button, diff and undo, and a display_header or display_accept_label on the item
 * overrides the built texts. The property pickers are the same for both, but on an update each
 * also gets the issue's present value to compare with.
 */
import type { Node } from "@tiptap/pm/model";
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { type CardFields, joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";
import { getActionValue } from "@/shared/action-items/record/action-value";
import { hasLinearIssueChanges } from "@/shared/action-items/record/linear-changes";

/**
 * Used as the field's own path and as the parent of the pickers for project, cycle, state and
 * labels, so all of them must keep naming the same one.
 */
const TEAM = "team_with_properties.team_key";

/** The card of a change that makes or edits an issue. */
export const linearIssueCard = defineCard({
  icon: "linear",
  // An update can't be undone from its card.
  allowUndo: ({ action }) => action.type === "issue_create",
  parts: (card) => {
    const isUpdate = isIssueUpdate(card);
    const identifier = card.read("issue_reference.identifier");
    const { display_header, display_accept_label, result } = card.item;
    // The issue's own address goes before the result's. A new issue has no reference, so its link
    // appears only once a result brings an address.
    return {
      header: {
        text: display_header || (isUpdate ? updateName(card, identifier) : newIssueName(card)),
        href: firstAddress(card.value("issue_reference.url"), result?.url),
        linkTooltip: isUpdate && identifier ? `Open ${identifier} in Linear` : "Open in Linear",
      },
      fields: [card.title("title", "Title"), card.markdown("description"), card.row(...properties(card))],
      footer: {
        submitActionText: display_accept_label || (isUpdate ? "Update issue" : "Create issue"),
        allowViewDiff: isUpdate,
      },
    };
  },
});

function isIssueUpdate({ item }: CardFields): boolean {
  return item.action.type === "issue_update";
}

/**
 * For the header, labels in another order or a title in other capitals don't count as a change:
 * such an action reads "EDT-1 • Issue" instead of "EDT-1 • Update issue".
 */
function updateName({ item: { action, result } }: CardFields, identifier: string): string {
  // Any result will do here, whatever its status, and the changes are no longer looked at.
  if (result) return joinNames(identifier, "Updated issue");
  // One that changes nothing only mentions its issue.
  return joinNames(
    identifier,
    hasLinearIssueChanges(action, action.issue_reference) ? "Update issue" : "Issue",
  );
}

/**
 * Only an accepted result counts as created; with a rejected one the header stays "Create new
 * issue".
 */
function newIssueName({ item: { result } }: CardFields): string {
  // The result's label names the issue, as in "EDT-9 • Created"; without one it is "New issue •
  // Created".
  return result?.status === "accepted"
    ? joinNames(result.label || "New issue", "Created")
    : "Create new issue";
}

/**
 * The pickers in the order of the row. A milestone hangs on project.id, not on the team, so that
 * path has to match the project's field. Team and priority are the single choices without
 * canBeEmpty.
 */
function properties(card: CardFields): readonly Node[] {
  // Undefined and null mean different things to the fields. A new issue has nothing to compare
  // with and gives undefined; an update gives null where the issue has no value yet, so that a
  // first project still stands out as a change. Dropping the "?? null" would lose that.
  const now = (path: string) =>
    isIssueUpdate(card) ? (getActionValue(card.item.action, `issue_reference.${path}`) ?? null) : undefined;
  return [
    card.select(TEAM, {
      list: "linear/teams",
      emptyLabel: "No team",
      displayKey: "team",
      tooltip: "Team",
      reference: now(TEAM),
    }),
    card.selectThing("project", {
      list: "linear/projects",
      url: "project.url",
      parent: TEAM,
      emptyLabel: "No project",
      displayKey: "project",
      tooltip: "Project",
      canBeEmpty: true,
      reference: now("project.id"),
    }),
    card.selectThing("project_milestone", {
      list: "linear/project_milestones",
      parent: "project.id",
      emptyLabel: "No project milestone",
      displayKey: "project_milestone",
      tooltip: "Milestone",
      canBeEmpty: true,
      reference: now("project_milestone.id"),
    }),
    card.selectThing("cycle", {
      list: "linear/cycles",
      label: "label",
      parent: TEAM,
      emptyLabel: "No cycle",
      displayKey: "cycle",
      tooltip: "Cycle",
      canBeEmpty: true,
      reference: now("cycle.id"),
    }),
    card.select("team_with_properties.state", {
      list: "linear/states",
      parent: TEAM,
      emptyLabel: "No state",
      displayKey: "state",
      tooltip: "Status",
      canBeEmpty: true,
      reference: now("team_with_properties.state"),
    }),
    card.select("priority", {
      list: "linear/priorities",
      emptyLabel: "No priority",
      displayKey: "priority",
      tooltip: "Priority",
      reference: now("priority"),
    }),
    card.select("assigned_to", {
      list: "linear/users",
      emptyLabel: "No assignee",
      displayKey: "assignee",
      tooltip: "Assignee",
      canBeEmpty: true,
      reference: now("assigned_to"),
    }),
    card.multiSelect("team_with_properties.labels", {
      list: "linear/issue_labels",
      parent: TEAM,
      emptyLabel: "No labels",
      displayKey: "labels",
      tooltip: "Labels",
      reference: now("team_with_properties.labels"),
    }),
    card.selectThing("parent", {
      list: "linear/issues",
      label: "title",
      url: "parent.url",
      emptyLabel: "No parent",
      displayKey: "parent",
      tooltip: "Parent issue",
      canBeEmpty: true,
      reference: now("parent.id"),
    }),
    card.day("due_date", { tooltip: "Due date", reference: now("due_date") }),
  ];
}
