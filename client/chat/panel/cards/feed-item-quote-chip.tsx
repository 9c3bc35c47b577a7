/*
 * Draws a small chip with a picture and the headline of a feed entry. A known icon is preferred,
 * with the emoji as its fallback; without one the emoji stands alone, either given directly or
 * found by the entry's kind.
 */
import { cn } from "@/client/kit/cn";
import { feedKindEmoji, isKnownFeedIcon } from "@/client/kit/feed-icons/feed-accents";
import { FeedIcon } from "@/client/kit/feed-icons/feed-icon";

interface FeedItemQuoteChipProps {
  readonly itemId: string;
  readonly icon?: string | null | undefined;
  readonly emoji?: string | null | undefined;
  readonly kind?: string | undefined;
  readonly headline?: string | undefined;
  readonly align?: "start" | "end";
}

/** The entry of the feed that a message answers. */
export function FeedItemQuoteChip({
  itemId,
  icon,
  emoji,
  kind,
  headline = "News",
  align = "start",
}: FeedItemQuoteChipProps) {
  // An empty emoji counts as missing too, hence || and not ??.
  const glyph = <span aria-hidden>{emoji || emojiOf(kind)}</span>;
  return (
    <div
      className={cn(
        "posthog-sensitive flex w-fit min-w-0 max-w-[min(28rem,100%)] items-center gap-2 rounded-lg border border-border px-2.5 py-1.5 text-[13px] text-secondary-foreground leading-4.5",
        align === "end" ? "self-end" : "self-start",
      )}
    >
      {icon && isKnownFeedIcon(icon) ? (
        <FeedIcon iconKey={icon} itemId={itemId} fallback={glyph} className="size-6 shrink-0" />
      ) : (
        glyph
      )}
      <span className="line-clamp-2">{headline}</span>
    </div>
  );
}

/**
 * Only the table's own keys count, so a kind such as "toString" can't pick up something inherited;
 * an unlisted kind gets the emoji of update.
 */
function emojiOf(kind: string | undefined): string {
  // The kind is the service's word.
  return Object.hasOwn(feedKindEmoji, kind ?? "")
    ? feedKindEmoji[kind as keyof typeof feedKindEmoji]
    : feedKindEmoji.update;
}
