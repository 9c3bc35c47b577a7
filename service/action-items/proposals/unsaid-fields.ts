import type { ActionItemAction } from "@/api/types";

const LINEAR_TEXTS = ["name", "description", "content"];
const EVENT = ["title", "guest_emails", "description", "start", "end", "recur", "location"];

/** Where changes of things outside hold what those are like now, and what they can say anew. */
const updates: Readonly<Record<string, readonly [reference: string, fields: readonly string[]]>> = {
  issue_update: [
    "issue_reference",
    [
      ...["title", "description", "priority", "assigned_to", "due_date"],
      ...["project", "project_milestone", "cycle", "parent"],
    ],
  ],
  github_issue_update: [
    "issue_reference",
    ["title", "description", "state", "assignees", "requested_reviewers", "labels", "issue_type"],
  ],
  linear_document_update: ["document", ["title", "content"]],
  linear_initiative_update: ["initiative", LINEAR_TEXTS],
  linear_project_update: ["project", LINEAR_TEXTS],
  linear_project_upsert: [
    "project_reference",
    [
      ...LINEAR_TEXTS,
      ...["team_keys", "priority", "lead_email", "start_date", "target_date"],
      ...["member_emails", "labels", "initiatives"],
    ],
  ],
  google_calendar_event: ["event_reference", EVENT],
  outlook_calendar_event: ["event_reference", EVENT],
  google_tasks_task: ["task_reference", ["title", "notes", "due", "status", "task_list"]],
};

type Fields = Readonly<Record<string, unknown>>;

/** What a change of a thing outside says nothing of stays as it is there. Its card would show that it gets lost. */
export function unsaidFields({ type, ...given }: ActionItemAction): Fields {
  const [reference = "", names = []] = updates[type] ?? [];
  const now = fieldsIn(given[reference]);
  const kept = names.filter((name) => given[name] === undefined && now[name] !== undefined);
  return {
    ...Object.fromEntries(kept.map((name) => [name, now[name]])),
    ...(type === "issue_update" && placeInLinear(given, now)),
  };
}

/** The issue as it is now has its team and its state in two places, as Linear gives them. */
function placeInLinear({ team_with_properties }: Fields, now: Fields): Fields {
  const placeNow = fieldsIn(now.team_with_properties);
  const { team = { key: placeNow.team_key }, state = placeNow.state } = now;
  return {
    team_with_properties: { ...placeNow, ...fieldsIn(team_with_properties) },
    issue_reference: { ...now, team, state },
  };
}

function fieldsIn(value: unknown): Fields {
  return Object(value);
}
