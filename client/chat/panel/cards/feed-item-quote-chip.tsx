import { isKnownFeedIcon } from "@/client/kit/feed-icons/feed-accents";
import { FeedIcon } from "@/client/kit/feed-icons/feed-icon";
import { Icon } from "@/client/kit/icons/icon";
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
export function FeedItemQuoteChip({ itemId, icon, emoji, headline = "News", align }: FeedItemQuoteChipProps) {
  const fallback = emoji ? (
    <span aria-hidden>{emoji}</span>
  ) : (
    <Icon name="IconNewspaper" size={14} className="shrink-0 text-icon-stroke" />
  );
  const picture =
    icon && isKnownFeedIcon(icon) ? (
      <FeedIcon iconKey={icon} itemId={itemId} fallback={fallback} className="size-5 shrink-0" />
    ) : (
      fallback
    );
  return (
    <QuoteChip icon={picture} align={align}>
      {headline}
    </QuoteChip>
  );
}
