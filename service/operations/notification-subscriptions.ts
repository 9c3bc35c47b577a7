/*
 * Answers which notifications a person can get and over which channels, and stores their choices.
 * Both operations end in `subscriptionsOf`, so an update is answered with the same full picture as
 * a read, taken after the choices were stored. Each update has to pass `isKnown` before
 * `chooseNotifications` sees the batch.
 */
import type { NotificationSubscriptions, NotificationSubscriptionUpdate } from "@/api/types";
import { ServiceError } from "../contract/service-error";
import { chooseNotifications, isNotificationWanted } from "../records/notification-choices";
import {
  type NotificationChannelKey,
  type NotificationType,
  notificationCategories,
  notificationChannels,
  notificationTypes,
} from "../records/notification-types";
import { orgConnectionsOf } from "../records/org-connections";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { operations } from "./operations";

export const notificationSubscriptions = operations({
  getNotificationSubscriptions: ({ user, store }) => ({ data: subscriptionsOf(store, user) }),

  updateNotificationSubscriptions({ user, body, store }) {
    // One unknown update refuses the whole batch before anything is stored. An empty batch passes,
    // as `every` is true for an empty list.
    if (!body.updates.every(isKnown)) throw new ServiceError(422, "There is no such notification");
    chooseNotifications(store, user.id, body.updates);
    return { data: subscriptionsOf(store, user) };
  },
});

function subscriptionsOf(store: Store, person: Person): NotificationSubscriptions {
  const hasSlack = orgConnectionsOf(store, person.organization_id).some(({ data }) => data.type === "slack");
  // Says only whether a channel can carry the type. Whether the person wants it there is asked
  // separately, for `effective_enabled`.
  const isAvailable = (type: NotificationType, channel: NotificationChannelKey) =>
    type.channels[channel] !== undefined && (channel !== "slack" || hasSlack);
  // The categories below are built on this list too: a category whose types are all withheld from
  // the person's role is still listed, but with no channel available.
  const offered = notificationTypes.filter(
    ({ required_roles }) => !required_roles || required_roles.includes(person.role),
  );
  return {
    subscriptions: offered.map((type) => ({
      type: type.type,
      name: type.name,
      description: type.description,
      category: type.category,
      required_roles: [...(type.required_roles ?? [])],
      channels: notificationChannels.map(({ key, label }) => ({
        key,
        label,
        available: isAvailable(type, key),
        effective_enabled: isNotificationWanted(store, person.id, type, key),
      })),
    })),
    categories: notificationCategories.map(({ key: category, label }) => ({
      key: category,
      label,
      channels: notificationChannels.map(({ key }) => ({
        key,
        available: offered.some((type) => type.category === category && isAvailable(type, key)),
      })),
    })),
    channel_defaults: [...notificationChannels],
  };
}

/** Decisions are kept, so only those about something are taken. */
function isKnown(update: NotificationSubscriptionUpdate): boolean {
  // The channel must be known whatever the scope. Scope "channel" needs nothing more, "category"
  // needs a known category, and anything else is checked as a type.
  return (
    notificationChannels.some(({ key }) => key === update.channel) &&
    (update.scope === "channel" ||
      (update.scope === "category"
        ? notificationCategories.some(({ key }) => key === update.category)
        : notificationTypes.some(({ type }) => type === update.type)))
  );
}
