/*
 * Connects the Slack integration to the shared channel layout and adds the choice of a default
 * workspace. Each connection becomes a row, and with two or more of them a row carries either the
 * default badge or a menu item to make it the default. Two sources of progress meet here: the
 * integration's loading state covers all rows, while a change of default marks only the row it
 * concerns. Settings and footnote wait for the first connection.
 */
import type { OrgConnection } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { orgChannelSystems } from "@/client/things/connection/org-channel-systems";
import { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";
import type { ChannelInstallation } from "../channel-state";
import { OrgChannelLayout } from "../org-channel-layout";
import { ChannelSettingToggle } from "../settings/channel-setting-toggle";
import { SecuritySettingsLink } from "../settings/settings-links";
import { useChannelSetting } from "../settings/use-channel-setting";
import { isDefaultSlackWorkspace, useSlackDefaultWorkspace } from "./use-slack-default-workspace";

const { provider, getConnectUrl } = orgChannelSystems.slack;

/** Korvel may work in several workspaces of Slack, one of which is the default. */
export function SlackChannelSection() {
  const integration = useOrgIntegrationConnection(provider);
  const { connections, isLoading, startConnectionStatusPolling, disconnectConnection } = integration;
  // What is connected can be used while a further one is on its way.
  const isBusy = isLoading && !integration.isConnectionStatusPolling;
  // The id is null while no change is running. Otherwise it names the workspace being made the
  // default, which shows that row as loading and disables the menu item on the others.
  const { makeDefault, settingDefaultId } = useSlackDefaultWorkspace();
  // Leaves out isLoading, because the action and the rows need different values: the action takes
  // the raw one, the rows take isBusy.
  const connect = { href: getConnectUrl(), onConnect: startConnectionStatusPolling };
  const isConnected = connections.length > 0;

  // Gives the extra props for one row. With workspaces A, B and C and B as the default, B gets the
  // badge while A and C get the menu item. The result is spread last in the row, so what it
  // returns overrides the props before it.
  const defaultState = (connection: OrgConnection): Partial<ChannelInstallation> => {
    // A single workspace has no other to be chosen over, so neither a badge nor a menu item is
    // shown.
    if (connections.length < 2) return {};
    if (isDefaultSlackWorkspace(connection)) return { badge: "Default" };
    const item = (
      <DropdownMenuItem
        disabled={settingDefaultId !== null}
        analyticsId={`slack-${connection.id}-make-default`}
        analyticsCategory="settings"
        onSelect={() => void makeDefault(connection)}
      >
        Make default
      </DropdownMenuItem>
    );
    return { adminMenuItems: item };
  };

  return (
    <OrgChannelLayout
      action={{
        kind: "add",
        label: "Add Slack workspace",
        ...connect,
        isLoading,
        analyticsId: "slack-add-workspace",
      }}
      installations={connections.map((connection) => ({
        ...connect,
        connection,
        // The whole connection is passed on, not just its id, as the hook's disconnect call takes
        // it.
        onDisconnect: () => void disconnectConnection(connection),
        isLoading: isBusy || settingDefaultId === connection.id,
        analyticsId: `slack-${connection.id}-connection`,
        ...defaultState(connection),
      }))}
      settings={isConnected && <SlackSettings />}
      footnote={
        isConnected && (
          <>
            Manage automatic membership for Slack workspace members in{" "}
            <SecuritySettingsLink analyticsId="slack-to-security-link" />.
          </>
        )
      }
    />
  );
}

/**
 * The toggles for the organisation as a whole; they don't differ between workspaces.
 */
function SlackSettings() {
  const setting = useChannelSetting();
  // The progress toggle is compared with true, so a flag that is absent or still unknown keeps it
  // hidden.
  const { features } = useFeaturesConfig();
  return (
    <>
      <ChannelSettingToggle
        {...setting("slack_auto_join_channels")}
        id="slack-auto-join"
        label="Auto-join channels"
        description="Korvel will automatically join new public Slack channels when they are created. You can always manually add Korvel to a channel."
      />
      <ChannelSettingToggle
        {...setting("slack_send_channel_join_message")}
        id="slack-send-channel-join-message"
        label="Send join message"
        description="Korvel will send an introductory message when invited to a Slack channel."
      />
      {features.slack_ai_blocks === true && (
        <ChannelSettingToggle
          {...setting("slack_ai_progress_blocks_enabled")}
          id="slack-ai-progress-blocks"
          label="Show AI progress"
          description="Korvel will show its reasoning and actions in Slack threads while it works. Progress is never shown in external Slack Connect channels. When this is off, Korvel will only post its replies."
        />
      )}
    </>
  );
}
