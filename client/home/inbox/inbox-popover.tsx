/*
 * Shows the bell with its unread count and, once opened, the list of notifications. The count is
 * asked for every minute and again at each opening. Closing marks everything as read, unless the
 * list had opened without a press and was there only for a glance; `hoveredAt` carries that from
 * the opening to the closing. Marking takes a point in time: now for everything, or a
 * notification's own time when its row is followed.
 */
import { useQuery } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { HOVER_CARDS } from "@/client/kit/tooltips/timing";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { MINUTE_MS } from "@/shared/durations";
import { InboxNote } from "./inbox-note";
import type { NotificationListProps } from "./notification-list";
import { unreadCountQueryOptions, useMarkRead } from "./use-inbox";

const list = lateModule(() => import("./notification-list"));

const REFRESH_MS = MINUTE_MS;
/**
 * A count of 99 is still shown as it is, and 100 becomes "99+". The label for screen readers keeps
 * the exact number.
 */
const MOST_SHOWN = 99;

/** Whoever only passes over the bell hasn't read what it says. */
const GLANCE_MS = 1500;

interface InboxPopoverProps {
  /** The form that stands in the navigation rail, where pointing opens it. */
  readonly rail?: boolean;
}

/** The bell, which says how much is new, and the list of everything the person was told. */
export function InboxPopover({ rail = false }: InboxPopoverProps) {
  const [isOpen, setIsOpen] = useState(false);
  // A ref, since nothing drawn depends on it. It is undefined after an opening by press, which
  // can't be a glance.
  const hoveredAt = useRef<number>(undefined);
  const markRead = useMarkRead();
  const { data, refetch } = useQuery({ ...unreadCountQueryOptions(), refetchInterval: REFRESH_MS });
  // Until a count has arrived this is 0: there is no badge, and closing marks nothing.
  const unread = data?.data.unread_count ?? 0;

  const markAllRead = () => markRead(new Date().toISOString());
  // Runs when the popover itself asks to open or close, with the reason for it. Closings by
  // setIsOpen alone, from a row or the settings link, don't come through here and so don't mark
  // everything as read.
  const change = (open: boolean, reason: string) => {
    setIsOpen(open);
    if (open) {
      // The list is read anew, and what came since the last count must not be counted again once it was read.
      void refetch();
      // Opened by pointing at 10,000 ms and left at 11,200, the list was there for 1,200 ms: less
      // than GLANCE_MS, so it stays unread. Left at 11,500 it counts as read, because the limit
      // itself is no longer a glance.
      hoveredAt.current = reason === "trigger-press" ? undefined : Date.now();
      return;
    }
    // Whoever presses the bell means to read, even if pointing at it had opened the list.
    const isGlance =
      reason !== "trigger-press" &&
      hoveredAt.current !== undefined &&
      Date.now() - hoveredAt.current < GLANCE_MS;
    hoveredAt.current = undefined;
    // With nothing unread there is nothing to mark, however long the list was open.
    if (unread > 0 && !isGlance) markAllRead();
  };

  // Made once and placed in one of two ways: in the rail pointing already opens the list, so the
  // tooltip, which answers to pointing too, is left out there.
  const trigger = (
    <PopoverTrigger
      variant="ghost"
      size={rail ? "icon" : "iconXs"}
      aria-label={unread > 0 ? `Notifications, ${unread} unread` : "Notifications"}
      analyticsId="sidebar-notifications-trigger"
      analyticsCategory="sidebar"
      className="text-icon-stroke"
      {...(rail && { openOnHover: true, ...HOVER_CARDS.entry })}
    >
      <span className="relative">
        <Icon name="IconBell2" size={rail ? 20 : 16} />
        {unread > 0 && (
          <Badge
            variant="destructive"
            size="xs"
            className={cn(
              "-top-2 -right-2 pointer-events-none absolute rounded-full",
              unread > MOST_SHOWN && "-right-3.5",
            )}
          >
            {unread > MOST_SHOWN ? `${MOST_SHOWN}+` : unread}
          </Badge>
        )}
      </span>
    </PopoverTrigger>
  );
  return (
    <Popover open={isOpen} onOpenChange={(open, { reason }) => change(open, reason)}>
      {rail ? (
        trigger
      ) : (
        <Tooltip content="Notifications" side="bottom" align="center">
          {trigger}
        </Tooltip>
      )}
      <PopoverContent
        side={rail ? "right" : "bottom"}
        align={rail ? "end" : "center"}
        sideOffset={8}
        aria-label="Notifications"
        className="flex max-h-[min(32rem,var(--available-height))] w-88 max-w-[calc(100vw-1rem)] flex-col p-0"
      >
        <header className="flex h-11 shrink-0 items-center gap-1 border-border border-b pr-2 pl-3">
          <h2 className="flex-1 font-medium text-sm">Notifications</h2>
          {unread > 0 && (
            <Button
              variant="secondary"
              size="xs"
              analyticsId="sidebar-notifications-mark-all-read"
              analyticsCategory="sidebar"
              onClick={markAllRead}
            >
              Mark all read
            </Button>
          )}
          <Tooltip content="Manage notification settings" side="bottom">
            <AppLink
              to="/settings/account/notifications"
              variant="ghost"
              size="iconXs"
              aria-label="Manage notification settings"
              analyticsId="sidebar-notifications-manage"
              analyticsCategory="sidebar"
              onClick={() => setIsOpen(false)}
            >
              <Icon name="IconSettingsGear2" />
            </AppLink>
          </Tooltip>
        </header>
        <Notifications
          onOpen={(notification) => {
            // A row that was read before needs no new mark. For an unread one the time is the
            // notification's own, not the present, so that following it doesn't count as reading
            // what came later.
            if (!notification.read_at) markRead(notification.created_at);
            // The popover is controlled by this state, so setting it is enough to close. A time
            // left in `hoveredAt` does no harm, as the next opening overwrites it.
            setIsOpen(false);
          }}
        />
      </PopoverContent>
    </Popover>
  );
}

/** The rows come with the first opening: their texts need much that the sidebar doesn't. */
function Notifications({ onOpen }: NotificationListProps) {
  // There is no module until its import has finished, and the note fills the place of the rows
  // until then.
  const module = useLateModule(list);
  return module ? <module.NotificationList onOpen={onOpen} /> : <InboxNote>Loading notifications…</InboxNote>;
}
