/*
 * Draws a one-row table with a checkbox per channel that sets all notifications of that channel
 * together. The state of a box is worked out from the subscriptions on each render, and a press
 * passes a single channel-wide change to choices. Nothing is stored here, so a box follows the
 * subscriptions its parent passes in.
 */
import type { NotificationChannel, NotificationSubscription } from "@/api/types";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { NotificationCheckbox } from "./notification-checkbox";
import { channelState } from "./notification-grid";
import { ChannelCell, ChannelHead, NotificationTable } from "./notification-table";
import type { NotificationChoices } from "./use-notification-choices";

interface ChannelSwitchesProps {
  readonly channels: readonly NotificationChannel[];
  /**
   * Read only to work out the state of the boxes: with email on for one type and off for another,
   * the email box is mixed. The change itself names just the channel.
   */
  readonly subscriptions: readonly NotificationSubscription[];
  /**
   * Also tells which channel has a change under way; only that channel's box is disabled
   * meanwhile.
   */
  readonly choices: NotificationChoices;
}

/** Turns a whole channel on or off. */
export function ChannelSwitches({ channels, subscriptions, choices }: ChannelSwitchesProps) {
  return (
    // As wide as the tables below, which stand in a border.
    <NotificationTable
      channels={channels}
      aria-label="All notifications"
      className="border-transparent border-x"
    >
      <thead>
        <tr className="h-7">
          <td />
          {channels.map(({ key, label }) => (
            <ChannelHead key={key}>{label}</ChannelHead>
          ))}
        </tr>
      </thead>
      <tbody>
        <tr>
          <td />
          {channels.map(({ key: channel, label }) => (
            <ChannelCell key={channel}>
              <Tooltip content={`Turn all current and future ${label} notifications on or off.`}>
                <NotificationCheckbox
                  label={`Set all ${label} notifications`}
                  analyticsId={`channel-${channel}`}
                  checked={channelState(subscriptions, channel)}
                  disabled={choices.isPending({ channel })}
                  onChange={(override_enabled) =>
                    choices.change({ scope: "channel", channel, override_enabled })
                  }
                />
              </Tooltip>
            </ChannelCell>
          ))}
        </tr>
      </tbody>
    </NotificationTable>
  );
}
