/*
 * Draws one notification with its icon, text and time, as a link wherever its address can be
 * resolved. The link is a real anchor, so the browser itself deals with new tabs and with
 * addresses outside the app. RowLink steps in only for a plain click on a path of the app, which
 * it hands to the router. The caller's onOpen goes through the shared click handling, which runs
 * before that decision.
 */
import { useRouter } from "@tanstack/react-router";
import { DateTime } from "luxon";
import type { MouseEvent } from "react";
import type { InboxNotification } from "@/api/types";
import { formatDateLabel } from "@/client/core/format/format-dates";
import { appPath, linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { useLinkClicks } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { env } from "@/shared/env/page-env";
import { inboxNotificationIcon } from "./inbox-notification-icon";
import { InboxNotificationText } from "./inbox-notification-text";

interface InboxNotificationRowProps {
  readonly notification: InboxNotification;
  readonly use24h: boolean;
  /** The notification's link is followed. */
  readonly onOpen: (notification: InboxNotification) => void;
}

const SHAPE = "relative flex w-full gap-2.5 rounded-md py-2 pr-6 pl-2 text-left text-sm";

/** One entry of the inbox, which leads to what it is about. */
export function InboxNotificationRow({ notification, use24h, onOpen }: InboxNotificationRowProps) {
  const { link } = notification;
  const surroundings = { isDesktopClient: env.DESKTOP_ENV, webBaseUrl: env.KORVEL_WEB_BASE_URL };
  // Without a link, or if no address comes of it, the row is a plain block that can't be followed,
  // and onOpen isn't called.
  const href = link ? resolveLinkHref(link, surroundings) : undefined;
  const content = <RowContent notification={notification} use24h={use24h} />;
  if (!link || !href) return <div className={SHAPE}>{content}</div>;
  return (
    <RowLink link={link} href={href} onOpen={() => onOpen(notification)}>
      {content}
    </RowLink>
  );
}

interface RowLinkProps {
  readonly link: string;
  readonly href: string;
  readonly onOpen: () => void;
  readonly children: React.ReactNode;
}

function RowLink({ link, href, onOpen, children }: RowLinkProps) {
  const router = useRouter();
  const path = appPath(link, env.KORVEL_WEB_BASE_URL);
  const clicks = useLinkClicks({
    analyticsId: "sidebar-notification-row",
    analyticsCategory: "sidebar",
    onClick: onOpen,
  });
  const follow = (event: MouseEvent<HTMLAnchorElement>) => {
    // This runs first, so that a default prevented in there also stops the navigation below.
    clicks.onClick(event);
    const isPlain = !(event.metaKey || event.ctrlKey || event.shiftKey || event.altKey);
    // Without a path in the app, or with a modifier key held, the browser follows the href by
    // itself. With Ctrl held, for example, a new tab opens and this page stays where it is.
    if (path === undefined || event.defaultPrevented || !isPlain) return;
    // Otherwise the browser would load the whole page in addition to the router's navigation.
    event.preventDefault();
    void router.navigate({ href: path });
  };
  return (
    <a
      href={href}
      target={linkTargetFor(link, env.KORVEL_WEB_BASE_URL)}
      rel="noopener noreferrer"
      onClick={follow}
      onAuxClick={clicks.onAuxClick}
      className={cn(SHAPE, "hover:bg-accent focus-visible:outline-2 focus-visible:outline-primary")}
    >
      {children}
    </a>
  );
}

function RowContent({ notification, use24h }: Pick<InboxNotificationRowProps, "notification" | "use24h">) {
  const { message, content, created_at, read_at } = notification;
  // No reading time means unread, which shows in three ways: the filled icon, the heavier text and
  // the dot.
  const isUnread = !read_at;
  // The rich message counts only if the plain one is there as well; then come subject and preview.
  // With the message "Hi" and none of the rich texts, "Hi" is shown as it is, and with nothing at
  // all "New notification".
  const text = (message && content.message) || content.subject || content.preview;
  return (
    <>
      <Icon
        name={inboxNotificationIcon(notification)}
        filled={isUnread}
        className="mt-0.5 shrink-0 text-icon-stroke"
      />
      <div className="min-w-0 flex-1">
        <div
          className={cn(
            "posthog-sensitive line-clamp-3 break-words",
            isUnread ? "font-medium" : "text-secondary-foreground",
          )}
        >
          {text ? <InboxNotificationText content={text} /> : message || "New notification"}
        </div>
        <time dateTime={created_at} className="text-muted-foreground text-xs">
          {formatDateLabel(DateTime.fromISO(created_at), use24h)}
        </time>
      </div>
      {isUnread && (
        <span
          role="img"
          aria-label="Unread"
          className="absolute top-3.5 right-2 size-1.5 rounded-full bg-primary"
        />
      )}
    </>
  );
}
