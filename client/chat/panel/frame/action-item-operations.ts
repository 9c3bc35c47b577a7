import type { ActionItem } from "@/api/types";

export type ActionItemOperation = "draft" | "accept" | "reject" | "undo";

type LoadingLabels = Pick<
  ActionItem,
  | "display_draft_loading_label"
  | "display_accept_loading_label"
  | "display_reject_loading_label"
  | "display_undo_loading_label"
>;

const DEFAULT_LABELS: Readonly<Record<ActionItemOperation, string>> = {
  draft: "Saving as draft...",
  accept: "Accepting...",
  reject: "Rejecting...",
  undo: "Undoing...",
};

/** Mails can be left as drafts with whoever is to send them. */
const DRAFT_TYPES: ReadonlySet<string> = new Set(["gmail_message", "outlook_mail_message"]);

/** What stands in an action item's place while something is done with it. */
export function actionItemLoadingLabel(labels: LoadingLabels, operation: ActionItemOperation): string {
  return labels[`display_${operation}_loading_label`] ?? DEFAULT_LABELS[operation];
}

/** Writes into a mail whether it is to be sent or left as a draft. */
export function carryActionItemDraft<Item extends Pick<ActionItem, "action">>(
  item: Item,
  isDraft: boolean,
  operation: ActionItemOperation,
): Item {
  if (operation === "undo" || !DRAFT_TYPES.has(item.action.type)) return item;
  return { ...item, action: { ...item.action, draft: isDraft } };
}
