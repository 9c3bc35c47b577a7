/*
 * Loads the person's notification subscriptions and shows them as switches for whole channels
 * followed by one table for each group. Until there is an answer it shows a loading message, or an
 * error that offers to try again. One set of choices, made in the grid, is shared by the switches
 * and the tables, so a pending change is known to all of them.
 */
import type { NotificationSubscriptions } from "@/api/types";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { ChannelSwitches } from "./channel-switches";
import { notificationGroups, usedChannels } from "./notification-grid";
import { NotificationGroupTable } from "./notification-group-table";
import { useNotificationChoices } from "./use-notification-choices";
import { useNotificationSubscriptions } from "./use-notification-subscriptions";

/** Of what a person is told, and where. */
export function NotificationSettingsPage() {
  usePageTitle("Notifications");
  const { data, error, isFetching, refetch } = useNotificationSubscriptions();
  // Data is asked for before the error, so an answer that was read once stays on screen when a
  // later read fails.
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title="Notifications"
        description="Choose how you want to receive user-facing notifications. Billing and other operational notifications are always sent separately."
      />
      {data ? (
        <NotificationGrid answer={data.data} />
      ) : error ? (
        <ErrorState
          title="Failed to load notifications"
          error={error}
          onRetry={() => void refetch()}
          isRetrying={isFetching}
          analyticsCategory="notification-settings"
          className="w-full"
        />
      ) : (
        <Message>Loading notifications...</Message>
      )}
    </SettingsPage>
  );
}

function NotificationGrid({ answer }: { readonly answer: NotificationSubscriptions }) {
  // A hook has to run on each render, so this stands before the early return for an empty list.
  const choices = useNotificationChoices();
  const { subscriptions } = answer;
  if (subscriptions.length === 0) return <Message>No configurable notifications found.</Message>;
  // Worked out over all subscriptions, not for each group, which gives the tables the same
  // columns. If no type has an available channel, both the channels and the groups come out empty.
  const channels = usedChannels(answer);
  return (
    <>
      <ChannelSwitches channels={channels} subscriptions={subscriptions} choices={choices} />
      {notificationGroups(answer).map((group) => (
        <NotificationGroupTable key={group.key} group={group} channels={channels} choices={choices} />
      ))}
    </>
  );
}

function Message({ children }: { readonly children: string }) {
  return (
    // What stands only for a moment would flash.
    <SettingsSectionContent className="py-4 text-secondary-foreground text-sm transition-opacity delay-300 starting:opacity-0">
      {children}
    </SettingsSectionContent>
  );
}
