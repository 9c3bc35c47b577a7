/*
 * Chooses the message for a version that was just submitted, from its own status and from what was
 * there before it.
 */
import type { AgentTemplatePublication } from "@/api/types";
import type { Publications } from "@/client/things/publication/use-publications";

/** @param earlier What the Marketplace had of the automation before. */
export function submissionText(
  { status, template_canvas_id }: AgentTemplatePublication,
  { history, latestApproved }: Pick<Publications, "history" | "latestApproved">,
): string {
  if (status === "approved" && template_canvas_id) {
    return latestApproved ? "Marketplace listing updated" : "Published to Marketplace";
  }
  // Approval is still to come, so the message names what installers have meanwhile.
  if (latestApproved) {
    return `Update submitted for review. Version ${latestApproved.version} stays live until it's approved.`;
  }
  // Earlier versions exist, but none of them is the latest approved one.
  return history.length > 0
    ? "New Marketplace version submitted for review"
    : "Submitted to Marketplace for review";
}
