import { QuoteChip } from "./quote-chip";

interface FeedItemQuoteChipProps {
  readonly itemId: string;
  readonly icon?: string | null | undefined;
  readonly emoji?: string | null | undefined;
  readonly kind?: string | undefined;
  readonly headline?: string | undefined;
  readonly align?: "start" | "end";
}

/** The news that a message answers. */
export function FeedItemQuoteChip({ emoji, headline = "News", align }: FeedItemQuoteChipProps) {
  return (
    <QuoteChip icon="IconNewspaper" align={align}>
      {emoji && `${emoji} `}
      {headline}
    </QuoteChip>
  );
}
