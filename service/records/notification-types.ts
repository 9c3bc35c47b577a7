/*
 * Lists the channels, categories and types of notification that people can decide about, with what
 * holds for each type before they do. The code that weighs decisions finds a type here by its key,
 * and falls back on its `channels` when no override fits. A key that isn't in the list goes to the
 * inbox without such a check, so the spelling of `type` matters.
 */
import type { OrganizationRole } from "@/api/types";

/**
 * The keys index a type's `channels` and are compared with the channel of stored overrides, so a
 * renamed key no longer matches decisions made under the old one.
 */
export type NotificationChannelKey = "email" | "slack" | "inbox";

/** In the order in which they are shown. */
export const notificationChannels: readonly {
  readonly key: NotificationChannelKey;
  readonly label: string;
}[] = [
  { key: "email", label: "Email" },
  { key: "slack", label: "Slack" },
  { key: "inbox", label: "Inbox" },
];

/**
 * `as const` keeps the keys as literals, from which the `category` of a type takes its union. A
 * type can't name a category that isn't listed here.
 */
export const notificationCategories = [
  { key: "canvas", label: "Canvas" },
  { key: "automation", label: "Automation" },
  { key: "meeting", label: "Meeting" },
] as const;

/**
 * A channel left out of `channels` counts as false until a decision covers it:
 * `meeting.notes.ready` has no entry for Slack and gets the same answer there as
 * `canvas.permission.requested`, which says false.
 */
export interface NotificationType {
  readonly type: string;
  readonly name: string;
  readonly description: string;
  /**
   * With null, as for `organization.user.joined`, a decision about the canvas category doesn't
   * reach the type, while one about the type itself or the whole channel does.
   */
  readonly category: (typeof notificationCategories)[number]["key"] | null;
  /** The channels that can carry it, and whether they do so until a person decides. */
  readonly channels: Readonly<Partial<Record<NotificationChannelKey, boolean>>>;
  /** Nobody else is sent it. */
  readonly required_roles?: readonly OrganizationRole[];
}

/** What people decide about. All other notifications are always sent. */
export const notificationTypes: readonly NotificationType[] = [
  {
    type: "organization.user.joined",
    name: "New members",
    description: "Someone joined your organization.",
    category: null,
    channels: { email: false, slack: false, inbox: true },
    required_roles: ["admin"],
  },
  {
    type: "canvas.permission.granted",
    name: "Shared with you",
    description: "Someone gives you access to a canvas.",
    category: "canvas",
    channels: { email: true, slack: true, inbox: true },
  },
  {
    type: "canvas.mention.created",
    name: "Mentions",
    description: "Someone mentions you in a canvas or a chat.",
    category: "canvas",
    channels: { email: true, slack: true, inbox: true },
  },
  {
    type: "canvas.permission.requested",
    name: "Access requests",
    description: "Someone asks for access to what you own.",
    category: "canvas",
    channels: { email: true, slack: false, inbox: true },
  },
  {
    type: "agent.execution.failed",
    name: "Run failed",
    description: "One of your automations could not finish.",
    category: "automation",
    channels: { email: true, slack: true, inbox: true },
  },
  {
    type: "agent.execution.stopped",
    name: "Turned off by an admin",
    description: "An automation of yours no longer runs.",
    category: "automation",
    channels: { email: true, slack: true, inbox: true },
  },
  {
    type: "meeting.notes.ready",
    name: "Notes are ready",
    description: "The summary of a meeting you took part in.",
    category: "meeting",
    // What was said stays with those who were there.
    channels: { email: false, inbox: true },
  },
];
