import type { ActionItem } from "@/api/types";
import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";

interface ChatActionItemProps {
  /** Nothing when the canvas no longer has it. */
  readonly actionItem: ActionItem | undefined;
}

/** A change that the assistant proposes. It stands in the document in full. */
export function ChatActionItem({ actionItem }: ChatActionItemProps) {
  return (
    <QuoteChip icon="IconChecklist">{actionItem ? "Proposed change" : "A change that was removed"}</QuoteChip>
  );
}
