/*
 * Chooses the picture for a finding, with the emoji both for icon keys that aren't known and as
 * the fallback handed to the picture.
 */
import type { FeedItem } from "@/api/types";
import { feedKindEmoji, isKnownFeedIcon } from "@/client/kit/feed-icons/feed-accents";
import { FeedIcon } from "@/client/kit/feed-icons/feed-icon";

/** The picture of a finding, else its emoji. */
export function FeedItemIcon({ item }: { readonly item: FeedItem }) {
  // `||` lets an empty emoji fall back to that of the kind too.
  const emoji = (
    <span aria-hidden className="flex size-10 items-center justify-center text-lg">
      {item.emoji || feedKindEmoji[item.kind]}
    </span>
  );
  if (!item.icon || !isKnownFeedIcon(item.icon)) return emoji;
  return <FeedIcon iconKey={item.icon} itemId={item.id} fallback={emoji} />;
}
