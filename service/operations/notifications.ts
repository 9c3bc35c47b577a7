/*
 * Lists a person's notifications, counts the unread ones and marks them read up to a given moment.
 * Every operation starts from the records of the signed-in user, and a record without `read_at`
 * counts as unread.
 */
import { type NotificationRecord, notifications as notificationsIn } from "../records/notifications";
import { operations } from "./operations";
import { page } from "./page";

export const notifications = operations({
  listNotifications({ user, query, store }) {
    const own = notificationsIn(store)
      .list(user.id)
      .filter(({ read_at }) => !query.unread_only || !read_at)
      .sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at));
    return page(own, query, ({ user_id, ...notification }) => notification);
  },

  getUnreadNotificationCount({ user, store }) {
    return { data: { unread_count: notificationsIn(store).list(user.id).filter(isUnread).length } };
  },

  markNotificationsRead({ user, body, store, service }) {
    const before = Date.parse(body.before);
    const own = notificationsIn(store);
    // Those already read are left out, so they keep their first `read_at` and don't add to the
    // count in the answer.
    const marked = own
      .list(user.id)
      .filter((notification) => isUnread(notification) && Date.parse(notification.created_at) <= before);
    const read_at = service.clock.iso();
    store.transaction(() => {
      for (const notification of marked) own.put({ ...notification, read_at });
    });
    // Sent after the transaction, so whoever reloads on this event finds the new state.
    if (marked.length > 0) service.userEvents.publish(user.id, { event: "inbox_changed" });
    return { data: { marked_read_count: marked.length } };
  },
});

function isUnread({ read_at }: NotificationRecord): boolean {
  return !read_at;
}
