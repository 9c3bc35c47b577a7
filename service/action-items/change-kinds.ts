import type { ActionItem, ActionItemType } from "@/api/types";
import type { OutsidePlace } from "../records/connected-systems";

/** Who carries out a change: an outside system by its name, perhaps through an agent, or the workspace itself. */
interface ChangeKind {
  readonly system: string;
  /** What the organisation must have connected for it, where that can be told. */
  readonly place?: OutsidePlace;
  /** An agent works on it for a while, in a chat that whoever accepted the change can read. */
  readonly isAgentsWork?: boolean;
}

const LINEAR: ChangeKind = { system: "Linear", place: "linear" };
const GITHUB: ChangeKind = { system: "GitHub", place: "github_repo" };
const GMAIL: ChangeKind = { system: "Gmail", place: "gmail" };
const OUTLOOK: ChangeKind = { system: "Outlook", place: "outlook_mail" };
const OUTLOOK_CALENDAR: ChangeKind = { system: "Outlook" };
const GOOGLE_CALENDAR: ChangeKind = { system: "Google Calendar" };
const GOOGLE_TASKS: ChangeKind = { system: "Google Tasks", place: "google_tasks" };
const CURSOR: ChangeKind = { system: "Cursor" };
const WORKSPACE = null;

/** Every kind of change that can be proposed. Null for changes of the workspace itself. */
export const changeKinds: Readonly<Record<ActionItemType, ChangeKind | null>> = {
  issue_create: LINEAR,
  issue_update: LINEAR,
  issue_comment: LINEAR,
  linear_customer_request_upsert: LINEAR,
  linear_document_create: LINEAR,
  linear_document_update: LINEAR,
  linear_initiative_create: LINEAR,
  linear_initiative_update: LINEAR,
  linear_project_update: LINEAR,
  linear_project_update_post: LINEAR,
  linear_project_upsert: LINEAR,
  github_issue_create: GITHUB,
  github_issue_update: GITHUB,
  github_issue_comment: GITHUB,
  github_pull_request_create: GITHUB,
  github_pull_request_review: GITHUB,
  github_review_thread_reply: GITHUB,
  gmail_message: GMAIL,
  gmail_label_create: GMAIL,
  gmail_labels_update: GMAIL,
  outlook_mail_message: OUTLOOK,
  outlook_mail_message_move: OUTLOOK,
  email_draft: { system: "E-mail" },
  google_calendar_event: GOOGLE_CALENDAR,
  google_calendar_event_delete: GOOGLE_CALENDAR,
  google_calendar_event_schedule: GOOGLE_CALENDAR,
  outlook_calendar_event: OUTLOOK_CALENDAR,
  outlook_calendar_event_delete: OUTLOOK_CALENDAR,
  google_tasks_task: GOOGLE_TASKS,
  google_tasks_task_delete: GOOGLE_TASKS,
  google_document_create: { system: "Google Docs", place: "google_drive" },
  google_drive_file_upload: { system: "Google Drive", place: "google_drive" },
  word_document_create: { system: "Word", place: "onedrive" },
  onedrive_file_upload: { system: "OneDrive", place: "onedrive" },
  slack_message: { system: "Slack", place: "slack_channel" },
  slack_reaction: { system: "Slack", place: "slack_channel" },
  discord_message: { system: "Discord", place: "discord_channel" },
  microsoft_teams_message: { system: "Microsoft Teams", place: "microsoft_teams_channel" },
  telegram_message: { system: "Telegram" },
  figma_comment: { system: "Figma" },
  cursor_agent_launch: CURSOR,
  cursor_agent_follow_up: CURSOR,
  coding_agent_launch: { system: "Coding agent" },
  lovable_build: { system: "Lovable" },
  mcp_tool_call: { system: "MCP" },
  mcp_apply_change: { system: "MCP", isAgentsWork: true },
  google_workspace_apply_change: { system: "Google Workspace", isAgentsWork: true },
  canvas_create: WORKSPACE,
  canvas_edit: WORKSPACE,
  canvas_move: WORKSPACE,
  folder_upsert: WORKSPACE,
  agent_upsert: WORKSPACE,
  automation_run: WORKSPACE,
  run_start: WORKSPACE,
  run_follow_up: WORKSPACE,
  skill_create: WORKSPACE,
  skill_update: WORKSPACE,
  skill_delete: WORKSPACE,
  skill_install_github: WORKSPACE,
  wiki_claims_upsert: WORKSPACE,
  wiki_claims_move: WORKSPACE,
  wiki_claims_delete: WORKSPACE,
  deprecated_redacted: WORKSPACE,
};

export function isChangeType(type: string): type is ActionItemType {
  return Object.hasOwn(changeKinds, type);
}

/** The outside system that a change is for. Where any server can be meant, the change names it. */
export function systemOf({ action, target_system }: ActionItem): string {
  const { type, system_name, mcp_server_name } = action;
  const named = [system_name, mcp_server_name, target_system].find(
    (name) => typeof name === "string" && name,
  );
  return typeof named === "string" ? named : (isChangeType(type) && changeKinds[type]?.system) || type;
}
