import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";
import { chatHelpActionConfigs } from "@/client/chat/store/chat-help";

interface HelpActionCardProps {
  readonly action: keyof typeof chatHelpActionConfigs;
}

/** Where help is to be had. */
export function HelpActionCard({ action }: HelpActionCardProps) {
  const { icon, cardSubtitle } = chatHelpActionConfigs[action];
  return <QuoteChip icon={icon}>{cardSubtitle}</QuoteChip>;
}
