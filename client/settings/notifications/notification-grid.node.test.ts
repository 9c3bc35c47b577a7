/*
 * Checks how the notification grid picks its channels, sorts types into groups and sums up a
 * channel's state. A small helper builds subscriptions from plus and minus signs, and one shared
 * answer serves all the cases.
 */
import { expect, test } from "vitest";
import type { NotificationSubscription } from "@/api/types";
import { channelState, notificationGroups, usedChannels } from "./notification-grid";

/** A type whose channels are on ("+"), off ("-") or can't carry it. */
function subscription(type: string, category: string | null, states: Record<string, "+" | "-" | "">) {
  // An unusable channel gets available false but effective_enabled true, so code that forgets to
  // look at available gives a wrong result and fails a case below.
  const channels = Object.entries(states).map(([key, state]) => ({
    key,
    available: state !== "",
    // What can't be used doesn't count, however it stands.
    effective_enabled: state !== "-",
  }));
  return { type, name: type, category, channels } satisfies NotificationSubscription;
}

/**
 * No type can use pager, "silent" has no usable channel, and "unlisted" is missing from the
 * categories below.
 */
const subscriptions = [
  subscription("shared", "canvas", { email: "+", slack: "+", pager: "" }),
  subscription("stray", "unlisted", { email: "+", slack: "", pager: "" }),
  subscription("mention", "canvas", { email: "+", slack: "-", pager: "" }),
  subscription("silent", "lost", { email: "", slack: "", pager: "" }),
  subscription("news", null, { email: "-", slack: "", pager: "" }),
];
/**
 * Channels are listed here with slack first, unlike in the subscriptions, so the expected order
 * shows which list decides.
 */
const answer = {
  subscriptions,
  categories: [
    { key: "canvas", label: "Canvas", channels: [] },
    { key: "lost", label: "Lost", channels: [] },
  ],
  channel_defaults: ["slack", "email", "pager"].map((key) => ({ key, label: key })),
};

test("only channels and categories that carry something are shown, those without category first", () => {
  expect(usedChannels(answer).map(({ key }) => key)).toEqual(["slack", "email"]);
  // "Lost" drops out because its only type carries nothing. "stray" has an unknown category and
  // comes last, under the same title as the group without one.
  const groups = notificationGroups(answer);
  expect(groups.map(({ title, subscriptions }) => [title, subscriptions.map(({ type }) => type)])).toEqual([
    ["Notifications", ["news"]],
    ["Canvas", ["shared", "mention"]],
    ["Notifications", ["stray"]],
  ]);
});

// In the third case "news" can't use slack, so only "mention" counts and the result is false, not
// mixed.
test.each([
  ["email", ["shared", "mention"], true],
  ["slack", ["shared", "mention"], "indeterminate"],
  ["slack", ["mention", "news"], false],
  ["email", ["news"], false],
] as const)("%s of %j is %s", (channel, types, state) => {
  const members = subscriptions.filter(({ type }) => (types as readonly string[]).includes(type));
  expect(channelState(members, channel)).toBe(state);
});
