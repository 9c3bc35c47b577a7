/*
 * Draws the table of one notification group: a head row with the channels' labels, a row that
 * switches the whole category, then a row for each type. It keeps no state of its own. What a box
 * shows is worked out from the group's subscriptions, while a click goes to the choices, which
 * also tell whether a box waits for an answer. The new state comes back through the props once the
 * subscriptions have changed.
 */
import type { NotificationChannel } from "@/api/types";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { NotificationCheckbox } from "./notification-checkbox";
import { channelState, isChannelAvailable, type NotificationGroup } from "./notification-grid";
import { ChannelCell, ChannelHead, NotificationTable } from "./notification-table";
import { NotificationTypeRow } from "./notification-type-row";
import { SlackHint } from "./slack-hint";
import type { NotificationChoices } from "./use-notification-choices";

interface NotificationGroupTableProps {
  readonly group: NotificationGroup;
  /**
   * The page's channels, not the group's own. One that no type of this group can use still takes a
   * column, with empty cells, so that the tables line up.
   */
  readonly channels: readonly NotificationChannel[];
  /**
   * Handed down by the page, so a change begun in another table or for a whole channel can disable
   * boxes here too.
   */
  readonly choices: NotificationChoices;
}

/** The notifications of one category, with a row that changes all of them. */
export function NotificationGroupTable({ group, channels, choices }: NotificationGroupTableProps) {
  // The category is undefined for types that have none, or whose category isn't among those the
  // service listed. The row for all of them is then left out, and the types still get their rows.
  const { title, category, subscriptions } = group;
  // A category's box needs the channel to be available twice: for at least one of the types and in
  // the category's own list. With one type on and one off it shows "indeterminate". A click sends
  // a single update of scope "category", not one for each type.
  return (
    <SettingsSectionContent className="overflow-hidden px-0">
      <NotificationTable
        channels={channels}
        aria-label={title}
        className="[&_tr:not(:last-child)>:is(td,th)]:border-border [&_tr:not(:last-child)>:is(td,th)]:border-b"
      >
        <tbody>
          <tr className="h-11">
            <th scope="col" className="text-left font-medium">
              {title}
            </th>
            {channels.map(({ key, label }) => (
              <ChannelHead key={key}>
                {isChannelAvailable(subscriptions, key) && (
                  <span className="inline-flex items-center gap-1">
                    {label}
                    {key === "slack" && <SlackHint />}
                  </span>
                )}
              </ChannelHead>
            ))}
          </tr>
          {category && (
            <tr className="bg-muted">
              <th scope="row" className="py-2 text-left font-normal text-secondary-foreground">
                All {category.label} notifications
              </th>
              {channels.map(({ key: channel, label }) => (
                <ChannelCell key={channel}>
                  {isChannelAvailable(subscriptions, channel) &&
                    category.channels.some(({ key, available }) => key === channel && available) && (
                      <NotificationCheckbox
                        label={`Set all ${category.label} ${label} notifications`}
                        analyticsId={`category-${category.key}-${channel}`}
                        checked={channelState(subscriptions, channel)}
                        disabled={choices.isPending({ channel, category: category.key })}
                        onChange={(override_enabled) =>
                          choices.change({
                            scope: "category",
                            category: category.key,
                            channel,
                            override_enabled,
                          })
                        }
                      />
                    )}
                </ChannelCell>
              ))}
            </tr>
          )}
          {subscriptions.map((subscription) => (
            <NotificationTypeRow
              key={subscription.type}
              subscription={subscription}
              channels={channels}
              choices={choices}
            />
          ))}
        </tbody>
      </NotificationTable>
    </SettingsSectionContent>
  );
}
