/*
 * Turns the notification kinds from the service into search entries, keeping their order.
 */
import type { NotificationSubscription, NotificationSubscriptions } from "@/api/types";
import type { SettingsSearchEntry } from "./settings-search-entry";

/** One entry for each kind of notification that the person can be sent. */
export function notificationSettingsSearchEntries(
  answer: Pick<NotificationSubscriptions, "subscriptions"> | undefined,
): SettingsSearchEntry[] {
  // One available channel is enough to keep a kind; one with no channels is dropped.
  const offered = answer?.subscriptions.filter(({ channels }) => channels.some(({ available }) => available));
  // Gives an empty list until there is an answer.
  return offered?.map(notificationSettingsSearchEntry) ?? [];
}

export function notificationSettingsSearchEntry({
  type,
  name,
  description,
}: Pick<NotificationSubscription, "type" | "name" | "description">): SettingsSearchEntry {
  // A type "digest" gives "notification.type:digest"; an empty description is left out altogether.
  return { id: `notification.type:${type}`, label: name, ...(description && { description }) };
}
