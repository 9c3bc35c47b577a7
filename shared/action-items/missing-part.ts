/*
 * Finds the first thing that a proposed change still lacks and returns the sentence that asks for
 * it. A table lists the parts that an action type needs; `missingPart` walks them in order, skips
 * those that this action can do without and lets `isSaid` judge the others. Tool calls have no
 * entry there, as their required arguments come with the action itself.
 */
import type { ActionItemAction, ActionItemType } from "@/api/types";
import { toolArguments } from "./cards/outside/tool-arguments";
import { getActionText, getActionValue } from "./record/action-value";

/** Something that an outside system takes no change without. */
interface Part {
  /** Where a change says it. One of them is enough. */
  readonly places: readonly string[];
  readonly answer: string;
  /** Where a change of a thing outside holds what that is like now. What it says nothing of stays then. */
  readonly now?: string;
  /**
   * Left out, the part is needed whatever the action says.
   */
  readonly isNeeded?: (action: ActionItemAction) => boolean;
}

/**
 * One filled list of the three will do, so a mail with only `bcc` passes.
 */
const RECIPIENTS: Part = {
  places: ["to", "cc", "bcc"],
  answer: "Choose who gets this e-mail before you send it.",
  // A draft can wait for its recipients.
  isNeeded: ({ draft }) => draft !== true,
};
const CHANNEL: Part = {
  places: ["channel.id", "channel_id"],
  answer: "Choose where this message goes before you send it.",
};
const MESSAGE: Part = { places: ["message"], answer: "Write the message before you send it." };
const MESSAGE_OR_FILES: Part = { ...MESSAGE, places: ["message", "files", "file_ids"] };
const COMMENT: Part = { places: ["comment"], answer: "Write the comment before you send it." };
const FILE: Part = { places: ["file_id", "file"], answer: "Choose the file to upload first." };
const REPOSITORY: Part = { places: ["repo"], answer: "Choose a repository first." };
const PROMPT: Part = { places: ["prompt"], answer: "Write what the agent should do first." };
const TITLE: Part = { places: ["title"], answer: "Give it a title first." };
const NAME: Part = { places: ["name"], answer: "Give it a name first." };
const REVIEW: Part = {
  places: ["review_message", "inline_comments"],
  answer: "Write what you think of the changes first.",
  // A status other than APPROVE, an absent one too, needs a message or at least one inline
  // comment.
  isNeeded: ({ review_status }) => review_status !== "APPROVE",
};

/**
 * The order in a list is the order of asking: a Slack message with neither channel nor content is
 * first asked for its channel. The spreads make new parts and leave the shared constants as they
 * are.
 */
const parts: Partial<Readonly<Record<ActionItemType, readonly Part[]>>> = {
  issue_create: [TITLE],
  issue_update: [{ ...TITLE, now: "issue_reference" }],
  issue_comment: [COMMENT],
  linear_document_create: [TITLE],
  linear_document_update: [{ ...TITLE, now: "document" }],
  linear_initiative_create: [NAME],
  linear_initiative_update: [{ ...NAME, now: "initiative" }],
  linear_project_upsert: [{ ...NAME, now: "project_reference" }],
  linear_project_update: [{ ...NAME, now: "project" }],
  linear_project_update_post: [{ places: ["body"], answer: "Write the update before you post it." }],
  github_issue_create: [REPOSITORY, TITLE],
  github_issue_update: [{ ...TITLE, now: "issue_reference" }],
  github_issue_comment: [COMMENT],
  github_pull_request_create: [{ ...TITLE, places: ["pr_title"] }],
  github_pull_request_review: [REVIEW],
  github_review_thread_reply: [COMMENT],
  gmail_message: [RECIPIENTS],
  outlook_mail_message: [RECIPIENTS],
  gmail_label_create: [NAME],
  slack_message: [CHANNEL, MESSAGE_OR_FILES],
  slack_reaction: [{ places: ["reaction"], answer: "Choose an emoji first." }],
  discord_message: [CHANNEL, MESSAGE],
  microsoft_teams_message: [CHANNEL, MESSAGE],
  telegram_message: [MESSAGE_OR_FILES],
  figma_comment: [MESSAGE],
  google_drive_file_upload: [FILE],
  onedrive_file_upload: [FILE],
  cursor_agent_launch: [REPOSITORY, PROMPT],
  cursor_agent_follow_up: [PROMPT],
  coding_agent_launch: [{ ...PROMPT, places: ["task"] }],
  lovable_build: [PROMPT],
};

/** What people are told to add before a change can be sent; nothing when it is complete. */
export function missingPart(action: ActionItemAction): string | undefined {
  const needed = parts[action.type as ActionItemType] ?? [];
  const missing = needed.find((part) => (part.isNeeded?.(action) ?? true) && !isSaid(action, part));
  return missing?.answer ?? (action.type === "mcp_tool_call" ? missingArgument(action) : undefined);
}

function isSaid(action: ActionItemAction, { places, now }: Part): boolean {
  // Only undefined is unsaid. Null and "" have been said and must pass the check below: an
  // `issue_update` without a title is complete, one with the title "" isn't.
  const isUnsaid = places.every((place) => getActionValue(action, place) === undefined);
  // The present state must really be there: a `linear_project_upsert` whose `project_reference` is
  // null still needs a name.
  if (isUnsaid && now && getActionValue(action, now)) return true;
  return places.some((place) => {
    // Lists go by their length, because an empty one would read "[]" as text and pass for filled.
    // Null becomes "" and counts as missing, an object becomes its JSON and counts as given.
    const value = getActionValue(action, place);
    return Array.isArray(value) ? value.length > 0 : getActionText(action, place).trim() !== "";
  });
}

function missingArgument(action: ActionItemAction): string | undefined {
  const missing = toolArguments(action).find(
    // A box that nobody has ticked says no.
    ({ isRequired, path, kind, text }) => isRequired && path && kind !== "boolean" && !text.trim(),
  );
  return missing && `Fill in "${missing.label}" first.`;
}
