import type { ActionItem, ActionItemAction, ActionItemType } from "@/api/types";

/** Where changes have the words by which people know them. */
const NAMES = [
  "title",
  "name",
  "ref_label",
  "tool_title",
  "original_action_title",
  "subject",
  "pr_title",
] as const;
/** Where changes name the thing that they are about. */
const THINGS = ["issue_reference", "project", "initiative", "document", "customer"] as const;

/** Changes without words of their own are called by what they do, and to what. */
const DEEDS: Partial<Readonly<Record<ActionItemType, readonly [deed: string, thing?: string]>>> = {
  github_pull_request_review: ["Review", "pull_request_reference"],
  github_review_thread_reply: ["Reply to review", "pr_reference"],
  gmail_message: ["Send email"],
  outlook_mail_message: ["Send email"],
  email_draft: ["Draft email"],
  gmail_labels_update: ["Update Gmail labels"],
  outlook_mail_message_move: ["Move Outlook Mail message"],
  google_calendar_event_delete: ["Delete event", "event_reference"],
  outlook_calendar_event_delete: ["Delete event", "event_reference"],
  google_tasks_task_delete: ["Delete task", "task_reference"],
  google_drive_file_upload: ["Upload file", "file"],
  onedrive_file_upload: ["Upload file", "file"],
  slack_message: ["Send Slack message", "channel"],
  slack_reaction: ["React in Slack", "channel"],
  discord_message: ["Send Discord message", "channel"],
  microsoft_teams_message: ["Send Microsoft Teams message", "channel"],
  telegram_message: ["Send Telegram message"],
  figma_comment: ["Post Figma comment"],
  cursor_agent_launch: ["Launch Cursor agent"],
  cursor_agent_follow_up: ["Follow up with Cursor agent"],
  coding_agent_launch: ["Launch coding agent"],
  lovable_build: ["Build with Lovable"],
  canvas_edit: ["Edit canvas", "canvas_reference"],
  canvas_move: ["Move canvas", "canvas"],
  automation_run: ["Run automation", "agent"],
  run_follow_up: ["Follow up", "canvas"],
  skill_delete: ["Delete skill", "skill_reference"],
  skill_install_github: ["Install skill from GitHub"],
  wiki_claims_upsert: ["Wiki claims", "wiki_reference"],
  wiki_claims_move: ["Move wiki claims", "wiki_reference"],
  wiki_claims_delete: ["Delete wiki claims", "wiki_reference"],
};

/**
 * A proposed change as it begins. The card of one without words of its own says what it does; lists outside call it so
 * too.
 */
export function newItem(id: string, action: ActionItemAction, analyzedAt: string): ActionItem {
  // The card of a move names its canvas nowhere else.
  const title = ownTitle(action) ?? (action.type === "canvas_move" ? deedOf(action) : undefined);
  return { id, ...(title ? { title } : { display_title: deedOf(action) }), action, analyzed_at: analyzedAt };
}

/** What a change is called where its card isn't in sight. */
export function titleOf(action: ActionItemAction): string {
  return ownTitle(action) ?? deedOf(action);
}

function deedOf(action: ActionItemAction): string {
  const words = action.type.replaceAll("_", " ");
  const usual = words.charAt(0).toUpperCase() + words.slice(1);
  const [deed, thing = ""] = DEEDS[action.type as ActionItemType] ?? [usual];
  const { identifier, title } = Object(action[thing]) as Record<string, unknown>;
  return [deed, identifier || title].filter((part) => typeof part === "string" && part).join(" • ");
}

function ownTitle(action: ActionItemAction): string | undefined {
  const things = THINGS.map((name) => Object(action[name]) as Record<string, unknown>);
  const names = [action, ...things].flatMap((thing) => NAMES.map((name) => thing[name]));
  return names.find((name): name is string => typeof name === "string" && name.trim() !== "");
}
