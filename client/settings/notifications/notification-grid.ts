import type {
  NotificationCategory,
  NotificationChannel,
  NotificationSubscription,
  NotificationSubscriptions,
  NotificationSubscriptionUpdate,
} from "@/api/types";

/** The subscriptions of one category, or those without any. */
export interface NotificationGroup {
  readonly key: string;
  readonly title: string;
  /** Missing where the group can't be switched as a whole. */
  readonly category: NotificationCategory | undefined;
  readonly subscriptions: readonly NotificationSubscription[];
}

/** What a checkbox stands for: a channel, its part for a category, or for one type. */
export interface NotificationChoice {
  readonly channel: string;
  readonly category?: string | null | undefined;
  readonly type?: string;
}

/** The channels that carry anything at all. */
export function usedChannels({
  subscriptions,
  channel_defaults,
}: NotificationSubscriptions): NotificationChannel[] {
  return channel_defaults.filter(({ key }) => isChannelAvailable(subscriptions, key));
}

export function notificationGroups({
  subscriptions,
  categories,
}: NotificationSubscriptions): NotificationGroup[] {
  const keys = new Set([null, ...subscriptions.map(({ category }) => category ?? null)]);
  return [...keys]
    .map((key) => {
      const category = categories.find((each) => each.key === key);
      return {
        key: key ?? "",
        title: category?.label ?? "Notifications",
        category,
        subscriptions: subscriptions.filter((each) => (each.category ?? null) === key),
      };
    })
    .filter((group) =>
      group.subscriptions.some(({ channels }) => channels.some(({ available }) => available)),
    );
}

export function isChannelAvailable(
  subscriptions: readonly Pick<NotificationSubscription, "channels">[],
  channel: string,
): boolean {
  return statesOf(subscriptions, channel).length > 0;
}

/** Whether all, none or some of them arrive over the channel. */
export function channelState(
  subscriptions: readonly Pick<NotificationSubscription, "channels">[],
  channel: string,
): boolean | "indeterminate" {
  const states = statesOf(subscriptions, channel).map((state) => state.effective_enabled === true);
  if (!states.includes(true)) return false;
  return !states.includes(false) || "indeterminate";
}

function statesOf(subscriptions: readonly Pick<NotificationSubscription, "channels">[], channel: string) {
  return subscriptions.flatMap(({ channels }) =>
    channels.filter(({ key, available }) => key === channel && available),
  );
}

/** Whether a change that isn't answered yet decides about the choice. */
export function isChoicePending(
  pending: readonly NotificationSubscriptionUpdate[],
  { channel, category, type }: NotificationChoice,
): boolean {
  return pending.some((update) => {
    if (update.channel !== channel) return false;
    if (update.scope === "channel") return true;
    return update.scope === "category" ? update.category === category : update.type === type;
  });
}
