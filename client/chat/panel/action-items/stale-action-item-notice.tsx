import type { ActionItem } from "@/api/types";
import { ActionItemBox, ActionItemTitle } from "./action-item-chip";
import { proposalIcon } from "./proposal-icon";

/** Stands where a change was proposed that is shown again further down. */
export function StaleActionItemNotice({ actionItem }: { readonly actionItem: ActionItem }) {
  return (
    <ActionItemBox size="md" className="opacity-50">
      <ActionItemTitle actionItem={actionItem} icon={proposalIcon(actionItem)} />
      <span className="shrink-0 text-muted-foreground text-xs">Updated below ↓</span>
    </ActionItemBox>
  );
}
