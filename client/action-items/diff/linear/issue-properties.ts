/*
 * Lists the properties of a Linear issue as labelled texts for either side of a comparison. Both
 * exported functions go through propertiesOf, one with the action itself and the other with its
 * issue_reference, and differ only in where team and state are found. Both lists therefore have
 * the same entries in the same order, and the field of an entry is the key by which the view looks
 * up whether it changed.
 */
import type { ActionItemAction } from "@/api/types";
import { getActionText, getActionValue } from "@/shared/action-items/record/action-value";
import { formatLinearPriority, type LinearIssueField } from "@/shared/action-items/record/linear-changes";
import type { LinearPropertyKind } from "./linear-property-chip";

/** A property of an issue on one side of the comparison. */
export interface IssueProperty {
  readonly label: string;
  /** Without one the property has no list to choose from. */
  readonly kind?: LinearPropertyKind;
  readonly text: string;
  readonly parentKey?: string | undefined;
  /** Tells whether it has changed. */
  readonly field: LinearIssueField;
}

/** The properties of the proposed issue, in the order in which people read them. */
export function proposedProperties(action: ActionItemAction): readonly IssueProperty[] {
  return propertiesOf(action, { team: "team_with_properties.team_key", state: "team_with_properties.state" });
}

/** Those of the issue as it is now. */
export function currentProperties({ issue_reference }: ActionItemAction): readonly IssueProperty[] {
  // Without a reference an empty object is read, so the list still has all its entries.
  return propertiesOf(issue_reference ?? {}, { team: "team.key", state: "state" });
}

interface Places {
  readonly team: string;
  readonly state: string;
}

function propertiesOf(issue: object, { team, state }: Places): readonly IssueProperty[] {
  const read = (path: string) => getActionText(issue, path);
  // An empty key becomes undefined, so that no parentKey is set where there is no team.
  const teamKey = read(team) || undefined;
  const labels = getActionValue(issue, "team_with_properties.labels");
  // Drops the half that is missing: "ENG-12" and "Fix login" give "ENG-12 - Fix login", the
  // identifier alone gives "ENG-12" without a dash.
  const parent = [read("parent.identifier"), read("parent.title")].filter(Boolean).join(" - ");
  // Projects, cycles, states and labels depend on the team's key, milestones on the project's id.
  // The due date has no kind and so gets a chip without a picture.
  return [
    { label: "Team", kind: "team", text: read(team) || "No team", field: "team_key" },
    {
      label: "Project",
      kind: "project",
      text: read("project.name") || "No project",
      parentKey: teamKey,
      field: "project",
    },
    {
      label: "Project milestone",
      kind: "project_milestone",
      text: read("project_milestone.name") || "No project milestone",
      parentKey: read("project.id"),
      field: "project_milestone",
    },
    {
      label: "Cycle",
      kind: "cycle_id",
      text: read("cycle.label") || "No cycle",
      parentKey: teamKey,
      field: "cycle",
    },
    { label: "State", kind: "state", text: read(state) || "No state", parentKey: teamKey, field: "state" },
    {
      label: "Priority",
      kind: "priority",
      text: formatLinearPriority(getActionValue(issue, "priority")),
      field: "priority",
    },
    {
      label: "Assignee",
      kind: "assigned_to",
      text: read("assigned_to") || "No assignee",
      field: "assigned_to",
    },
    {
      label: "Labels",
      kind: "labels",
      text: (Array.isArray(labels) && labels.join(", ")) || "No labels",
      parentKey: teamKey,
      field: "labels",
    },
    { label: "Parent issue", kind: "parent", text: parent || "No parent", field: "parent" },
    { label: "Due date", text: read("due_date") || "No due date", field: "due_date" },
  ];
}
