/*
 * Picks a notification's icon from two tables of beginnings: first by its type, then by the path
 * of its link, and a bell if neither fits. The first match wins, so a longer beginning must stand
 * before a shorter one that covers it: /settings/org/billing gets the credit card only because it
 * comes before /settings.
 */
import type { InboxNotification } from "@/api/types";
import { appPath } from "@/client/core/links/link-address";
import type { IconName } from "@/client/kit/icons/registry";
import { env } from "@/shared/env/page-env";

/** By the beginning of the type. */
const TYPE_ICONS: readonly (readonly [string, IconName])[] = [
  ["agent.execution.", "IconPlayCircle"],
  ["coding_agent.completed", "IconCuteRobot"],
  ["cursor.agent.finished", "IconCuteRobot"],
  ["billing.", "IconCreditCard2"],
  ["organization.user.", "IconPeopleCircle"],
  ["organization.deletion.", "IconSettingsGear2"],
  ["invitation", "IconPeopleAdd"],
  ["canvas.permission.", "IconNotepad"],
];

/** By the beginning of the page's path. */
const PATH_ICONS: readonly (readonly [string, IconName])[] = [
  ["/settings/account/notifications", "IconBell2"],
  ["/settings/org/billing", "IconCreditCard2"],
  ["/settings/org/members", "IconGroup2"],
  ["/settings", "IconSettingsGear2"],
  ["/folders", "IconFolder2"],
  ["/meetings", "IconCalendar2"],
  ["/agents/runs", "IconPlay"],
  ["/agents", "IconPlayCircle"],
  ["/skills", "IconBuildingBlocks"],
  ["/m/", "IconNotepad"],
  ["/home", "IconHomeOpen"],
];

/** Says at a glance what a notification is about. */
export function inboxNotificationIcon({ type, link }: Pick<InboxNotification, "type" | "link">): IconName {
  // Without a link, or without a path in the app, no beginning matches, and only the type can
  // still give an icon other than the bell.
  const path = (link && appPath(link, env.KORVEL_WEB_BASE_URL)) ?? "";
  const iconOf = (text: string, icons: typeof TYPE_ICONS) =>
    icons.find(([beginning]) => text.startsWith(beginning))?.[1];
  return iconOf(type, TYPE_ICONS) ?? iconOf(path, PATH_ICONS) ?? "IconBell2";
}
