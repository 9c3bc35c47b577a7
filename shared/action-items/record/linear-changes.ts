/*
 * Compares a proposed Linear issue with the issue as it stands and gives one boolean per field.
 * `diffLinearIssueFields` reads both objects by dotted path, through one reader each, and
 * `hasLinearIssueChanges` only asks whether one of its booleans is true. Missing values and null
 * count as equal throughout the id, team, state and date checks, so an update that leaves out a
 * field the reference doesn't have reports no change.
 */
import { getActionValue } from "./action-value";
import { isSameList, isSameText } from "./compare-values";

type Values = Readonly<Record<string, unknown>>;

/** Under each key whether the proposed issue differs from the issue as it is now. */
type LinearIssueChanges = Readonly<Record<LinearIssueField, boolean>>;

export type LinearIssueField =
  | "title"
  | "description"
  | "assigned_to"
  | "priority"
  | "team_key"
  | "state"
  | "project"
  | "cycle"
  | "project_milestone"
  | "parent"
  | "labels"
  | "due_date";

export function diffLinearIssueFields(update: Values, reference: Values = {}): LinearIssueChanges {
  const [ours, theirs] = [reader(update), reader(reference)];
  const hasOtherText = (key: string) => !isSameText(ours(key), theirs(key));
  // Only ids are compared: another name under the same id is no change.
  const hasOtherThing = (key: string) => (ours(`${key}.id`) ?? null) !== (theirs(`${key}.id`) ?? null);
  // The arguments can't be swapped: team and state lie under `team_with_properties` in the update,
  // but under `team.key` and `state` in the reference.
  return {
    title: hasOtherText("title"),
    description: hasOtherText("description"),
    assigned_to: hasOtherText("assigned_to"),
    priority: formatLinearPriority(ours("priority")) !== formatLinearPriority(theirs("priority")),
    team_key: (ours("team_with_properties.team_key") ?? null) !== (theirs("team.key") ?? null),
    state: (ours("team_with_properties.state") ?? null) !== (theirs("state") ?? null),
    project: hasOtherThing("project"),
    cycle: hasOtherThing("cycle"),
    project_milestone: hasOtherThing("project_milestone"),
    parent: hasOtherThing("parent"),
    labels: !isSameList(
      ours("team_with_properties.labels") ?? [],
      theirs("team_with_properties.labels") ?? [],
    ),
    due_date: (ours("due_date") ?? null) !== (theirs("due_date") ?? null),
  };
}

export function hasLinearIssueChanges(update: Values, reference?: Values): boolean {
  return Object.values(diffLinearIssueFields(update, reference)).includes(true);
}

/**
 * Null, undefined and "no_priority" share one text, which the diff relies on: null against
 * "no_priority" is no change, while "high" becomes "High" and differs.
 */
export function formatLinearPriority(priority: unknown): string {
  if (priority === null || priority === undefined || priority === "no_priority") return "No priority";
  const text = String(priority);
  return text.charAt(0).toUpperCase() + text.slice(1);
}

function reader(values: Values): (path: string) => unknown {
  return (path) => getActionValue(values, path);
}
