/*
 * Maps the type of an action to the descriptor that draws its card. `buildActionItemCardContent`
 * asks here and then calls the descriptor's `builder`, so a new kind of card takes effect with its
 * line in the table. Types may share a descriptor, as creating and updating an issue do, and a
 * type without a line gets the generic card.
 */
import type { ActionItem, ActionItemType } from "@/api/types";
import { automationCard } from "./automation/automation-card";
import type { ActionItemCardDescriptor } from "./frame/card-descriptor";
import { linearCustomerRequestCard } from "./linear/customer-request-card";
import { linearDocumentUpdateCard, newLinearDocumentCard } from "./linear/document-cards";
import { linearInitiativeUpdateCard, newLinearInitiativeCard } from "./linear/initiative-cards";
import { linearIssueCard } from "./linear/issue-card";
import { linearIssueCommentCard } from "./linear/issue-comment-card";
import { linearProjectCard, linearProjectPostCard, linearProjectUpdateCard } from "./linear/project-cards";
import { googleWorkspaceChangeCard, mcpChangeCard } from "./outside/document-change-cards";
import { genericCard } from "./outside/generic-card";
import { mcpToolCard } from "./outside/mcp-tool-card";
import { withdrawnCard } from "./outside/withdrawn-card";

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
  google_workspace_apply_change: googleWorkspaceChangeCard,
  mcp_apply_change: mcpChangeCard,
  mcp_tool_call: mcpToolCard,
  deprecated_redacted: withdrawnCard,
};

/**
 * Returns a descriptor for whatever type comes in. A plain lookup of "constructor" would find the
 * function that objects inherit and hand it out as a card; the check for an own entry turns that
 * into `genericCard`.
 */
export function getActionItemCardDescriptor({ action }: ActionItem): ActionItemCardDescriptor {
  // An own entry: the type is the service's word.
  return (Object.hasOwn(cards, action.type) && cards[action.type as ActionItemType]) || genericCard;
}
