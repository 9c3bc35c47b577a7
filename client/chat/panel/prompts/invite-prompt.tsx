import { QuoteChip } from "@/client/chat/panel/cards/quote-chip";

interface InvitePromptProps {
  readonly email: string;
  readonly name?: string | undefined;
}

/** Somebody whom the assistant proposes to invite. */
export function InvitePrompt({ email, name }: InvitePromptProps) {
  return <QuoteChip icon="IconPeopleAdd">{name ? `${name} (${email})` : email}</QuoteChip>;
}
