/*
 * Lists the values that the address parameters with a fixed choice can take. `as const` keeps each
 * word as a literal type, from which `CanvasListSearch` derives its `view`, and `satisfies` checks
 * the lists without widening them.
 */
import type { CanvasListSortField, CanvasType } from "@/api/types";

/** What the address of the list of canvases can ask for, beside texts and dates. */
export const canvasListSearchValues = {
  view: ["all", "created"],
  sort_by: ["relevance", "updated_at", "created_at", "title"],
  external_origin_type: [
    "slack_conversation",
    "microsoft_teams_conversation",
    "discord_conversation",
    "telegram_conversation",
    "ingress_email_conversation",
    "linear_agent_session",
    "linear_issue_comment",
    "github_issue_or_pull_request",
    "github_pull_request",
    "github_repo_folder",
    "zoom_meeting",
    "zoom_chat_conversation",
  ],
  canvas_type: ["default", "meeting", "synthesis", "chat", "agent", "workflow_run", "skill", "wiki"],
} as const satisfies {
  /**
   * Checked only as text, unlike the sort fields and canvas types, which have to exist in the
   * API's types to compile.
   */
  readonly view: readonly string[];
  readonly sort_by: readonly CanvasListSortField[];
  readonly external_origin_type: readonly string[];
  readonly canvas_type: readonly CanvasType[];
};
