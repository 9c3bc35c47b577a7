/*
 * Describes in words, for the model that proposes changes, which fields each kind of change has.
 * Fragments shared by several kinds are constants that the record below puts together, and both
 * exports are derived from that record, so the list of kinds and their descriptions can't drift
 * apart. The record's type demands a line for each proposable kind: a new one without a line fails
 * to compile. All of this is prose and checks nothing; what arrives is validated and completed
 * elsewhere.
 */
import type { ActionItemType } from "@/api/types";

/** Nobody proposes what was withdrawn. */
export type ProposedType = Exclude<ActionItemType, "deprecated_redacted">;

/**
 * Braces list the fields of an object, parentheses explain a field or name its values. The
 * team_key matters beyond the card: newIssueName numbers issues by it, and without one the first
 * new issue is called NEW-1.
 */
const ISSUE =
  "title, description, team_with_properties {team_key, state, labels}, project {id, name, url}, priority (urgent, high, medium, low or no_priority), assigned_to, due_date";
/**
 * Shared by creating and updating; the update adds a reference to the initiative with its present
 * values.
 */
const INITIATIVE = "name, description, content, owner_email, target_date";
/**
 * Serves the upsert, for new and existing projects alike. linear_project_update names its own,
 * shorter list, so a field added here doesn't reach it.
 */
const PROJECT =
  "name, description, content, team_keys, priority, lead_email, start_date, target_date, member_emails, labels";
/**
 * The repo is left out on purpose: creating an issue names it beside these fields, updating one
 * names it inside issue_reference.
 */
const GITHUB_ISSUE = "title, description, assignees (logins), labels, issue_type";
/**
 * Serves Google and Outlook events. In the kinds that can also change an event, an event_reference
 * tells the change from a new event.
 */
const EVENT = "title, guest_emails, description, start and end (with time zone), recur (an RRULE or null)";
/**
 * Goes inside the braces of a reference, so that the model states the old values next to the new
 * ones. An issue update then ends with "issue_reference {identifier, url, the same fields as they
 * are now}". Folders, automations and skills of the workspace don't need it, since
 * completeProposal looks up their present values.
 */
const AS_IT_IS = "the same fields as they are now";
/**
 * Common to the three kinds of mail. Replies and attachments are added where a kind takes them; a
 * draft has just these fields.
 */
const MAIL = "to, cc, bcc (lists of addresses), subject, body";
const DOCUMENT = "name, content, folder {id, title, url} or null";
/**
 * Takes a single file_id, not a list; completeProposal turns it into the file shown on the card.
 */
const UPLOAD = "name, file_id, folder {id, title, url} or null";
/**
 * For an update, completeProposal fills in a name, description or instructions that are left out,
 * but not files.
 */
const SKILL = "name, description, instructions, files [{path, type: inline, content, content_type}]";
/**
 * Used in full by the upsert alone; moving and deleting need just the text of each claim. These
 * words must agree with the CLAIM schema in wiki-changes.ts, which reads the same names. The model
 * isn't asked for a history_id, because withVersions adds the version to evidence of kind canvas.
 */
const CLAIMS =
  "claims [{text, status (supported or contested), target_claim_text (the claim on the page that it updates or contests), note, evidence [{kind: url, url} or {kind: reported, label} or {kind: canvas, canvas_id}]}]";

/** What each kind of change says, for the model that proposes it. */
const proposalFields: Readonly<Record<ProposedType, string>> = {
  issue_create: ISSUE,
  issue_update: `${ISSUE}, issue_reference {identifier, url, ${AS_IT_IS}}`,
  issue_comment: "issue_reference {identifier, title, url}, comment",
  linear_customer_request_upsert:
    "customer {id, name, url}, issue_or_project {id, title, url}, body, important",
  linear_document_create: "title, content, project {id, name, url}",
  linear_document_update: "document {title, url, content}, title, content",
  linear_initiative_create: INITIATIVE,
  linear_initiative_update: `${INITIATIVE}, initiative {name, url, ${AS_IT_IS}}`,
  linear_project_upsert: `${PROJECT}; for a project that exists also project_reference {id, url, ${AS_IT_IS}}`,
  linear_project_update: "project {name, url, description, content}, name, description, content",
  linear_project_update_post: "project {name, url}, body, health (on_track, at_risk or off_track)",
  github_pull_request_create:
    "repo (owner/name), base_branch, head_branch, pr_title, pr_description, files_changed [{filename, lines_added, lines_deleted}], lines_added, lines_deleted, reviewers",
  github_issue_create: `repo (owner/name), ${GITHUB_ISSUE}`,
  github_issue_update: `${GITHUB_ISSUE}, state (open or closed), requested_reviewers, issue_reference {identifier, number, url, repo, type (pull_request or issue), state, ${AS_IT_IS}}`,
  github_issue_comment: "issue_reference {identifier, number, repo, title, url}, comment",
  github_pull_request_review:
    "pull_request_reference {identifier, number, repo, url}, review_message, review_status (COMMENT, APPROVE or REQUEST_CHANGES), inline_comments [{path, line, side, comment}]",
  github_review_thread_reply:
    "pr_reference {identifier, title}, review_thread_reference {url, author, body}, comment",
  gmail_message: `${MAIL}, reply_to_message {url}, file_ids`,
  outlook_mail_message: `${MAIL}, reply_to_message {url}`,
  email_draft: MAIL,
  gmail_label_create: "name",
  gmail_labels_update:
    "message {title, url, from_name, from_address, body_preview}, add_labels, remove_labels (names)",
  outlook_mail_message_move:
    "message {id, title, url, from_name, from_address, body_preview}, original_folder {title}, destination_folder {id, title, url}",
  google_calendar_event: `${EVENT}; for an event that exists also event_reference {url, ${AS_IT_IS}}`,
  google_calendar_event_schedule: EVENT,
  google_calendar_event_delete: "delete_scope (series or event), event_reference {title, start, end, recur}",
  outlook_calendar_event: `${EVENT}, location; for an event that exists also event_reference {url, ${AS_IT_IS}}`,
  outlook_calendar_event_delete: "delete_scope (series or event), event_reference {title, start, end, recur}",
  google_tasks_task: `title, notes, due, status (needsAction or completed), task_list {id, title}; for a task that exists also task_reference {${AS_IT_IS}}`,
  google_tasks_task_delete: "task_reference {title, notes}",
  slack_message: "message, channel {id, title, url} or channel_id, thread {url} for a reply, file_ids",
  slack_reaction: "reaction (the emoji's name), remove, channel {title, url}, message {url}",
  discord_message: "message, channel {id, title, url}",
  microsoft_teams_message: "message, channel {id, title, url}, thread {url} for a reply",
  telegram_message: "message, target_title, file_ids",
  figma_comment: "message, file {url}, node {url}, parent_comment {url} for a reply",
  google_document_create: DOCUMENT,
  google_drive_file_upload: UPLOAD,
  word_document_create: DOCUMENT,
  onedrive_file_upload: UPLOAD,
  cursor_agent_launch: "repo (owner/name), prompt, auto_create_pr",
  cursor_agent_follow_up: "prompt",
  coding_agent_launch: "repos (owner/name), task",
  lovable_build: "prompt, image_urls",
  google_workspace_apply_change:
    "system_name, ref (the document's address), ref_label (its name), instructions, diff_from (the text now), diff_to (the text wanted)",
  mcp_apply_change:
    "mcp_server_name, ref (the document's address), ref_label (its name), instructions, diff_from (the text now), diff_to (the text wanted)",
  mcp_tool_call:
    "mcp_server_name, tool_name, tool_title, title (what it does, in a line), arguments, argument_fields [{key, label, kind (text, multiline, number, boolean, enum or json), required, editable, options}]",
  canvas_create: "title, content, folder",
  canvas_edit: "canvas_reference, old_str (as it stands there), new_str",
  canvas_move: "canvas, folder (null for the top level)",
  folder_upsert:
    "folder_reference (null for a new folder), name, icon (an emoji), description, parent (a folder, or null), inherit_parent_permissions",
  agent_upsert:
    "an automation: agent_reference (only to change one), name, prompt, triggers [{type: rrule, rrule_expression, timezone, start_at}], channels, enabled",
  automation_run: "agent (an automation), prompt, file_ids",
  run_start: "title, prompt, file_ids",
  run_follow_up: "canvas (of the run), message",
  skill_create: SKILL,
  skill_update: `skill_reference, ${SKILL}`,
  skill_delete: "skill_reference",
  skill_install_github: "github_url (of the folder that holds SKILL.md)",
  wiki_claims_upsert: `wiki_reference (or title and wiki_key, for a new page; org is the organisation's wiki), ${CLAIMS}`,
  wiki_claims_move: "wiki_reference, target (another page of the wiki), claims [{text}]",
  wiki_claims_delete: "wiki_reference, claims [{text}]",
};

/**
 * Object.keys returns plain strings, so the cast restores the names of the kinds. The tuple form
 * promises at least one entry, and nothing checks that at run time. The order is that of the
 * record.
 */
export const proposedTypes = Object.keys(proposalFields) as [ProposedType, ...ProposedType[]];

/**
 * Put together once, when the module loads, with a line for each kind such as "-
 * cursor_agent_follow_up: prompt". Two of its requests rest on completeProposal: addresses as text
 * work because ids are picked out of them, and an update of a folder, automation or skill may name
 * only what changes because the rest is filled in from the present state. Changing that behaviour
 * means changing these words too.
 */
export const FIELDS_OF_PROPOSALS = `What the change says. Texts are markdown, dates are like 2027-01-31, people go by their e-mail addresses. Leave out what you don't know. Canvases, folders, automations, skills and pages of the wiki in this workspace go by their addresses, as a text; of an update say only what changes there.
${Object.entries(proposalFields)
  .map(([type, fields]) => `- ${type}: ${fields}`)
  .join("\n")}`;
