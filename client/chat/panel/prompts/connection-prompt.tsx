import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";
import { capitalize } from "@/client/core/format/words";

interface ConnectionPromptProps {
  /** The provider's key. */
  readonly connectionType: string;
  readonly chatId: string;
  readonly canvasId: string;
}

/** The assistant could do more with this connection. */
export function ConnectionPrompt({ connectionType }: ConnectionPromptProps) {
  return <QuoteChip icon="IconChainLink4">{capitalize(connectionType.replaceAll("_", " "))}</QuoteChip>;
}
