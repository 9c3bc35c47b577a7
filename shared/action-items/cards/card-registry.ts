/*
 * Connects the type of an action with the descriptor that draws its card and, where it has one,
 * answers its edits. The table is keyed by `ActionItemType`, so a misspelt key fails type
 * checking, but it is partial: a type without a line compiles and gets `genericCard`. Several
 * types may share a descriptor, as `issue_create` and `issue_update` do, and then a change to that
 * card affects them all. Access goes through `getActionItemCardDescriptor`, which
 * `dispatchActionItemChange` also uses, so moving a type to another card changes its handling of
 * edits along with its looks.
 */
import type { ActionItem, ActionItemType } from "@/api/types";
import { codingAgentCard, lovableBuildCard } from "@/shared/action-items/cards/agents/builder-cards";
import { cursorFollowUpCard, cursorLaunchCard } from "@/shared/action-items/cards/agents/cursor-cards";
import { automationRunCard, newRunCard, runFollowUpCard } from "@/shared/action-items/cards/agents/run-cards";
import { automationCard } from "@/shared/action-items/cards/automation/automation-card";
import {
  googleEventCard,
  googleSchedulingCard,
  outlookEventCard,
} from "@/shared/action-items/cards/calendar/event-cards";
import {
  googleEventDeletionCard,
  outlookEventDeletionCard,
} from "@/shared/action-items/cards/calendar/event-deletion-cards";
import type { ActionItemCardDescriptor } from "@/shared/action-items/cards/frame/card-descriptor";
import {
  githubIssueCommentCard,
  githubReviewReplyCard,
} from "@/shared/action-items/cards/github/comment-cards";
import { githubIssueCard } from "@/shared/action-items/cards/github/issue-card";
import { newPullRequestCard } from "@/shared/action-items/cards/github/pull-request-card";
import { githubReviewCard } from "@/shared/action-items/cards/github/review-card";
import {
  skillCard,
  skillDeletionCard,
  skillInstallCard,
} from "@/shared/action-items/cards/knowledge/skill-cards";
import { wikiClaimsCard, wikiClaimsRemovalCard } from "@/shared/action-items/cards/knowledge/wiki-cards";
import { linearCustomerRequestCard } from "@/shared/action-items/cards/linear/customer-request-card";
import {
  linearDocumentUpdateCard,
  newLinearDocumentCard,
} from "@/shared/action-items/cards/linear/document-cards";
import {
  linearInitiativeUpdateCard,
  newLinearInitiativeCard,
} from "@/shared/action-items/cards/linear/initiative-cards";
import { linearIssueCard } from "@/shared/action-items/cards/linear/issue-card";
import { linearIssueCommentCard } from "@/shared/action-items/cards/linear/issue-comment-card";
import {
  linearProjectCard,
  linearProjectPostCard,
  linearProjectUpdateCard,
} from "@/shared/action-items/cards/linear/project-cards";
import { emailCard } from "@/shared/action-items/cards/mail/email-card";
import {
  gmailLabelsCard,
  newGmailLabelCard,
  outlookMoveCard,
} from "@/shared/action-items/cards/mail/mailbox-cards";
import {
  discordMessageCard,
  figmaCommentCard,
  slackMessageCard,
  teamsMessageCard,
  telegramMessageCard,
} from "@/shared/action-items/cards/messaging/message-cards";
import { slackReactionCard } from "@/shared/action-items/cards/messaging/reaction-card";
import {
  googleWorkspaceChangeCard,
  mcpChangeCard,
} from "@/shared/action-items/cards/outside/document-change-cards";
import { genericCard } from "@/shared/action-items/cards/outside/generic-card";
import { mcpToolCard } from "@/shared/action-items/cards/outside/mcp-tool-card";
import { withdrawnCard } from "@/shared/action-items/cards/outside/withdrawn-card";
import {
  canvasEditCard,
  canvasMoveCard,
  newCanvasCard,
} from "@/shared/action-items/cards/workspace/canvas-cards";
import {
  googleDocumentCard,
  googleDriveUploadCard,
  onedriveUploadCard,
  wordDocumentCard,
} from "@/shared/action-items/cards/workspace/document-cards";
import { folderCard } from "@/shared/action-items/cards/workspace/folder-card";
import { googleTaskCard } from "@/shared/action-items/cards/workspace/google-task-card";

/** The card of each action type, a line for each. */
const cards: Partial<Readonly<Record<ActionItemType, ActionItemCardDescriptor>>> = {
  agent_upsert: automationCard,
  issue_create: linearIssueCard,
  issue_update: linearIssueCard,
  issue_comment: linearIssueCommentCard,
  linear_customer_request_upsert: linearCustomerRequestCard,
  linear_document_create: newLinearDocumentCard,
  linear_document_update: linearDocumentUpdateCard,
  linear_initiative_create: newLinearInitiativeCard,
  linear_initiative_update: linearInitiativeUpdateCard,
  linear_project_update: linearProjectUpdateCard,
  linear_project_update_post: linearProjectPostCard,
  linear_project_upsert: linearProjectCard,
  gmail_message: emailCard,
  outlook_mail_message: emailCard,
  email_draft: emailCard,
  gmail_label_create: newGmailLabelCard,
  gmail_labels_update: gmailLabelsCard,
  outlook_mail_message_move: outlookMoveCard,
  google_calendar_event: googleEventCard,
  google_calendar_event_schedule: googleSchedulingCard,
  google_calendar_event_delete: googleEventDeletionCard,
  outlook_calendar_event: outlookEventCard,
  outlook_calendar_event_delete: outlookEventDeletionCard,
  slack_message: slackMessageCard,
  slack_reaction: slackReactionCard,
  discord_message: discordMessageCard,
  microsoft_teams_message: teamsMessageCard,
  telegram_message: telegramMessageCard,
  figma_comment: figmaCommentCard,
  google_workspace_apply_change: googleWorkspaceChangeCard,
  mcp_apply_change: mcpChangeCard,
  mcp_tool_call: mcpToolCard,
  canvas_create: newCanvasCard,
  canvas_edit: canvasEditCard,
  canvas_move: canvasMoveCard,
  folder_upsert: folderCard,
  google_document_create: googleDocumentCard,
  google_drive_file_upload: googleDriveUploadCard,
  word_document_create: wordDocumentCard,
  onedrive_file_upload: onedriveUploadCard,
  google_tasks_task: googleTaskCard,
  google_tasks_task_delete: googleTaskCard,
  skill_create: skillCard,
  skill_update: skillCard,
  skill_delete: skillDeletionCard,
  skill_install_github: skillInstallCard,
  wiki_claims_upsert: wikiClaimsCard,
  wiki_claims_move: wikiClaimsRemovalCard,
  wiki_claims_delete: wikiClaimsRemovalCard,
  github_issue_create: githubIssueCard,
  github_issue_update: githubIssueCard,
  github_issue_comment: githubIssueCommentCard,
  github_pull_request_create: newPullRequestCard,
  github_pull_request_review: githubReviewCard,
  github_review_thread_reply: githubReviewReplyCard,
  cursor_agent_follow_up: cursorFollowUpCard,
  cursor_agent_launch: cursorLaunchCard,
  coding_agent_launch: codingAgentCard,
  run_follow_up: runFollowUpCard,
  automation_run: automationRunCard,
  run_start: newRunCard,
  lovable_build: lovableBuildCard,
  deprecated_redacted: withdrawnCard,
};

/**
 * Gives a descriptor for whatever text the type holds, so callers can read its properties without
 * a check. The cast only satisfies the compiler; at run time the type may be a word that the table
 * lacks. A plain lookup of "constructor" would find the function inherited from
 * `Object.prototype`, which is truthy and would pass for a card. `Object.hasOwn` is false for it,
 * so the expression falls through to `genericCard`. For "gmail_message" the check holds and the
 * lookup gives `emailCard`. An own entry that is undefined would also end at `genericCard`.
 */
export function getActionItemCardDescriptor({ action }: ActionItem): ActionItemCardDescriptor {
  // An own entry: the type is the service's word.
  return (Object.hasOwn(cards, action.type) && cards[action.type as ActionItemType]) || genericCard;
}
