import type { NotificationSubscriptionUpdate } from "@/api/types";
import { collection, type Store, type StoredRecord } from "../store/store";
import { type NotificationChannelKey, type NotificationType, notificationTypes } from "./notification-types";

/** What a person decided about notifications; its id is the person's. */
interface NotificationChoices extends StoredRecord {
  /** A later one counts before those it covers, also for types that didn't exist when it was made. */
  readonly overrides: readonly NotificationSubscriptionUpdate[];
}

export const notificationChoices = collection<NotificationChoices>("notification-choices");

export function isNotificationWanted(
  store: Store,
  userId: string,
  type: NotificationType,
  channel: NotificationChannelKey,
): boolean {
  const overrides = notificationChoices(store).get(userId)?.overrides ?? [];
  const latest = overrides.findLast((each) => each.channel === channel && covers(each, type));
  return latest?.override_enabled ?? type.channels[channel] ?? false;
}

/** Whether the person's inbox takes it. Only known types can be refused. */
export function isWantedInInbox(store: Store, userId: string, typeKey: string): boolean {
  const type = notificationTypes.find((each) => each.type === typeKey);
  return !type || isNotificationWanted(store, userId, type, "inbox");
}

export function chooseNotifications(
  store: Store,
  userId: string,
  updates: readonly NotificationSubscriptionUpdate[],
): void {
  const earlier = notificationChoices(store).get(userId)?.overrides ?? [];
  const overrides = updates.reduce(
    (kept, update) => [...kept.filter((each) => !replaces(update, each)), update],
    earlier,
  );
  notificationChoices(store).put({ id: userId, overrides });
}

function covers(
  update: NotificationSubscriptionUpdate,
  { type, category }: Pick<NotificationType, "type" | "category">,
): boolean {
  if (update.scope === "type") return update.type === type;
  return update.scope === "channel" || update.category === category;
}

/** Whether nothing is left of the earlier decision, which needn't be kept then. */
function replaces(update: NotificationSubscriptionUpdate, earlier: NotificationSubscriptionUpdate): boolean {
  if (update.channel !== earlier.channel) return false;
  if (update.scope === "channel") return true;
  if (earlier.scope === "channel") return false;
  if (earlier.scope === "category") {
    return update.scope === "category" && update.category === earlier.category;
  }
  const earlierType = notificationTypes.find(({ type }) => type === earlier.type);
  return earlierType !== undefined && covers(update, earlierType);
}
