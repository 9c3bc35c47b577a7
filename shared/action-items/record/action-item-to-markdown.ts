/*
 * Turns a proposed change into markdown. `actionItemToMarkdown` looks up a writer by the action's
 * type and falls back on the item as a block of JSON. The writers for GitHub and Linear share
 * helpers for headings, titles and lists. An update of a Linear issue is written as a comparison
 * with its reference, the old value struck through before the new one; the GitHub update gives
 * just the action's own values.
 */
import type { ActionItem } from "@/api/types";
import { getActionText, getActionValue } from "./action-value";
import { diffLinearIssueFields, formatLinearPriority, type LinearIssueField } from "./linear-changes";

type Action = ActionItem["action"];

const writers: Readonly<Record<string, (action: Action) => string>> = {
  issue_comment: (action) =>
    `## ${getActionText(action, "issue_reference.identifier")} - Comment\n\n### Comment\n\n${getActionText(action, "comment")}\n`,
  issue_update: linearUpdate,
  issue_create: (action) => {
    const text = (path: string) => getActionText(action, path);
    const attributes = [
      `- Team: ${text("team_with_properties.team_key")}`,
      `- State: ${text("team_with_properties.state")}`,
      `- Priority: ${text("priority")}`,
      `- Assigned To: ${text("assigned_to")}`,
    ];
    return `${newIssue(action, attributes)}\n`;
  },
  github_issue_create: (action) =>
    newIssue(action, [
      `- Repo: ${getActionText(action, "repo")}`,
      `- Assigned To: ${listText(getActionValue(action, "assignees")) ?? "None"}`,
    ]),
  github_issue_update: (action) =>
    [
      `## ${githubIssue(action, "issue_reference")} - Update`,
      ...titleAndDescription(action),
      `- State: ${getActionText(action, "state")}\n- Assigned To: ${listText(getActionValue(action, "assignees")) ?? ""}`,
    ].join("\n\n"),
  github_issue_comment: (action) =>
    `## ${githubIssue(action, "issue_reference")} - Comment\n\n### Comment\n\n${getActionText(action, "comment")}`,
  github_pull_request_review: (action) =>
    [
      `## ${githubIssue(action, "pull_request_reference")} - Review`,
      "### Status",
      getActionText(action, "review_status"),
      "### Review message",
      getActionText(action, "review_message"),
      "### Inline comments",
      inlineComments(getActionValue(action, "inline_comments")),
    ].join("\n\n"),
};

/** A proposed change as people read it, for copying it out. */
export function actionItemToMarkdown(item: ActionItem): string {
  const { action } = item;
  // `Object.hasOwn` keeps a type such as "toString" from finding a function that all objects
  // inherit, which would then be called as a writer.
  if (Object.hasOwn(writers, action.type)) return writers[action.type]?.(action) ?? "";
  return `\`\`\`json\n${JSON.stringify(item, null, 2)}\n\`\`\``;
}

function newIssue(action: Action, attributes: readonly string[]): string {
  return ["## New issue", ...titleAndDescription(action), attributes.join("\n")].join("\n\n");
}

function titleAndDescription(action: Action): readonly string[] {
  const [title, description] = [getActionText(action, "title"), getActionText(action, "description")];
  // The heading for the attributes ends the list, so a caller must put its attributes directly
  // after these texts.
  return ["### Title", title, "### Description", description, "### Attributes"];
}

function githubIssue(action: Action, reference: string): string {
  return `${getActionText(action, `${reference}.repo`)} ${getActionText(action, `${reference}.number`)}`;
}

function listText(list: unknown): string | undefined {
  // Undefined stands for "not a list" and lets callers choose their own word with `??`. An empty
  // list gives "", which `??` lets through.
  return Array.isArray(list) ? list.join(", ") : undefined;
}

function inlineComments(comments: unknown): string {
  if (!Array.isArray(comments) || comments.length === 0) return "None";
  return comments
    .map(({ path, line, side, comment }) => `- ${path}:${line} (${side})\n\n  ${comment || "*removed*"}`)
    .join("\n\n");
}

/** The paths of a field in an issue and in its reference, for fields that don't stand under their own name. */
const PLACES: Partial<Record<LinearIssueField, readonly [ours: string, theirs: string]>> = {
  team_key: ["team_with_properties.team_key", "team.key"],
  state: ["team_with_properties.state", "state"],
  labels: ["team_with_properties.labels", "team_with_properties.labels"],
  project: ["project.name", "project.name"],
  cycle: ["cycle.label", "cycle.label"],
  project_milestone: ["project_milestone.name", "project_milestone.name"],
  parent: ["parent.title", "parent.title"],
};

function linearUpdate(action: Action): string {
  // A field flagged as unchanged becomes an empty text, which still takes a line of its own in the
  // join below.
  const changes = Object.entries(diffLinearIssueFields(action, action.issue_reference)).map(
    ([key, isChanged]) => (isChanged ? linearChange(action, key as LinearIssueField) : ""),
  );
  return `## ${getActionText(action, "issue_reference.identifier")} - Update\n\n${changes.join("\n")}\n`;
}

function linearChange(action: Action, key: LinearIssueField): string {
  // Fields without an entry use their own name on both sides. For `team_key` the new value comes
  // from `team_with_properties.team_key`, the old one from `issue_reference.team.key`.
  const [ours, theirs] = PLACES[key] ?? [key, key];
  const write = (path: string) => {
    const value = getActionValue(action, path);
    // Priorities have their own wording and lists are joined. Other values that are absent, null
    // or "" read "None", so a due date set for the first time gives "~~None~~ 2027-01-06".
    return key === "priority"
      ? formatLinearPriority(value)
      : (listText(value) ?? (String(value ?? "") || "None"));
  };
  const change = `~~${write(`issue_reference.${theirs}`)}~~ ${write(ours)}`;
  if (key === "title") return `### Title\n\n ${change}\n`;
  if (key === "description") return `### Description\n\n ${change}\n`;
  // The general rule only raises the first letter: "cycle" becomes "Cycle", but "due_date" would
  // become "Due_date" without its own case.
  const label = key === "due_date" ? "Due date" : key.charAt(0).toUpperCase() + key.slice(1);
  return `- ${label}: ${change}`;
}
