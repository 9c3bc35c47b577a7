import type { ActionItem } from "@/api/types";
import { getInteractionProgressText } from "@/client/action-items/activity/interaction-rules";

/** What the service is asked to do with a proposed change. */
export type ActionItemRequest = "draft" | "accept" | "reject" | "undo";

/** What the buttons of a card and of a chip ask for. */
export type ActionItemOperation = ActionItemRequest | "view-diff";

type LoadingLabels = Pick<
  ActionItem,
  | "display_draft_loading_label"
  | "display_accept_loading_label"
  | "display_reject_loading_label"
  | "display_undo_loading_label"
>;

/** Mails can be left as drafts with whoever is to send them. */
const DRAFT_TYPES: ReadonlySet<string> = new Set(["gmail_message", "outlook_mail_message"]);

/** What stands in an action item's place while something is done with it. */
export function actionItemLoadingLabel(labels: LoadingLabels, operation: ActionItemRequest): string {
  const usual = operation === "draft" ? "Saving as draft..." : getInteractionProgressText({ operation });
  return labels[`display_${operation}_loading_label`] ?? usual;
}

/** Writes into a mail whether it is to be sent or left as a draft. */
export function carryActionItemDraft<Item extends Pick<ActionItem, "action">>(
  item: Item,
  isDraft: boolean,
  operation: ActionItemRequest,
): Item {
  if (operation === "undo" || !DRAFT_TYPES.has(item.action.type)) return item;
  return { ...item, action: { ...item.action, draft: isDraft } };
}
