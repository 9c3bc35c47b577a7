/*
 * Marks cards whose issue update would leave the Linear issue as it is with a class.
 */
import type { Node } from "@tiptap/pm/model";
import { Decoration } from "@tiptap/pm/view";
import { hasLinearIssueChanges } from "@/shared/action-items/record/linear-changes";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { cardDecorations } from "./card-decorations";

/** Shows an update that changes nothing as what it is: a mention of the issue. */
export const issueReferences = () =>
  cardDecorations("issueReferences", (item) => {
    // The null is remembered for this node too, so the comparison runs again only once an edit has
    // made another node.
    if (!isUnchangedIssue(item)) return null;
    return (position) => Decoration.node(position, position + item.nodeSize, { class: "issue-reference" });
  });

function isUnchangedIssue(node: Node): boolean {
  if (node.attrs.actionItem?.action?.type !== "issue_update") return false;
  // Compares what the fields say now, not the stored item.
  const action = rebuildActionItemFromFields(node)?.action;
  return action !== undefined && !hasLinearIssueChanges(action, action.issue_reference);
}
