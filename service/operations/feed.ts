/*
 * Lists a person's feed items, by space if asked, and marks single ones as started, closed or
 * reopened. Each change finds its item through feedItemFor, which is given the person as well as
 * the id.
 */
import { feedItemAnswer, feedItemFor, feedItems, feedOf } from "../records/feed-items";
import { operations } from "./operations";
import { page } from "./page";

export const feed = operations({
  listFeedItems({ user, query, store, service }) {
    return page(feedOf(store, user, query.space_key), query, (item) => feedItemAnswer(service, item));
  },

  startFeedItem({ user, path, store }) {
    const item = feedItemFor(store, user, path.item_id);
    // Whoever began stays with it.
    if (!item.started_by) feedItems(store).patch(item.id, { started_by: user.id });
    return { data: null };
  },

  closeFeedItem({ user, path, store }) {
    // Sets the state and doesn't toggle it, so closing twice leaves the item closed.
    feedItems(store).patch(feedItemFor(store, user, path.item_id).id, { is_closed: true });
    return { data: null };
  },

  reopenFeedItem({ user, path, store }) {
    feedItems(store).patch(feedItemFor(store, user, path.item_id).id, { is_closed: false });
    return { data: null };
  },
});
