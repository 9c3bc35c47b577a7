/*
 * Draws one notification type as a table row: its name and description, then a cell for each
 * channel. It uses the same helpers as the category row, but hands them a list with just this
 * subscription, so a single entry for a channel gives a plain on or off. Clicks are sent on as
 * updates of scope "type", and the row changes when a new subscription comes in.
 */
import { useSearch } from "@tanstack/react-router";
import type { NotificationChannel, NotificationSubscription } from "@/api/types";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { SettingsTarget } from "@/client/things/setting/layout/settings-target";
import { notificationSettingsSearchEntry } from "@/client/things/setting/search-entries/notifications";
import { NotificationCheckbox } from "./notification-checkbox";
import { channelState, isChannelAvailable } from "./notification-grid";
import { ChannelCell } from "./notification-table";
import type { NotificationChoices } from "./use-notification-choices";

interface NotificationTypeRowProps {
  readonly subscription: NotificationSubscription;
  readonly channels: readonly NotificationChannel[];
  readonly choices: NotificationChoices;
}

/** One kind of notification, and where it arrives. */
export function NotificationTypeRow({ subscription, channels, choices }: NotificationTypeRowProps) {
  // The category isn't shown, but goes into the pending check with the type. That way the box also
  // waits while a change of its whole category or channel is under way.
  const { type, name, description, category, required_roles } = subscription;
  // Not strict, since the row isn't tied to one route, so the parameter may be missing. With
  // "?notification=mentions" the row of type "mentions" becomes the target.
  const { notification }: { readonly notification?: string } = useSearch({ strict: false });
  return (
    <tr>
      <th scope="row" className="text-left font-normal">
        <SettingsTarget
          setting={notificationSettingsSearchEntry(subscription)}
          isLegacyTarget={notification === type}
          className="flex flex-col gap-0.5 py-2.5"
        >
          <span className="flex flex-wrap items-center gap-x-2 font-medium">
            {name}
            {required_roles?.includes("admin") && <AdminBadge tooltipContent="Only sent to admins." />}
          </span>
          {description && <span className="text-secondary-foreground text-xs">{description}</span>}
        </SettingsTarget>
      </th>
      {channels.map(({ key: channel, label }) => (
        <ChannelCell key={channel}>
          {isChannelAvailable([subscription], channel) && (
            <NotificationCheckbox
              label={`${name} via ${label}`}
              analyticsId={`${type}-${channel}`}
              checked={channelState([subscription], channel)}
              disabled={choices.isPending({ channel, category, type })}
              onChange={(override_enabled) =>
                choices.change({ scope: "type", type, channel, override_enabled })
              }
            />
          )}
        </ChannelCell>
      ))}
    </tr>
  );
}
