/*
 * Connects the GitHub integration to the shared channel layout. The integration hook supplies the
 * connections, the loading state and the calls to connect and disconnect; the section turns them
 * into one action and a row for each connection. The settings are added once at least one
 * connection exists, and each toggle gets its state from the settings hook by key.
 */
import { channelConnectionAnalyticsId } from "@/client/connections/channels/catalogue/org-channels";
import { orgChannelSystems } from "@/client/things/connection/org-channel-systems";
import { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";
import { OrgChannelLayout } from "../org-channel-layout";
import { ChannelSettingGroup } from "../settings/channel-setting-group";
import { ChannelSettingToggle } from "../settings/channel-setting-toggle";
import { RestrictionsSettingsLink } from "../settings/settings-links";
import { useChannelSetting } from "../settings/use-channel-setting";

/**
 * Read once when the module loads, while getConnectUrl is called anew on each render.
 */
const { provider, getConnectUrl } = orgChannelSystems.github;

/** Korvel may work in several organisations of GitHub. */
export function GitHubChannelSection() {
  // Kept whole as well as destructured, because the polling flag is read from it below.
  const integration = useOrgIntegrationConnection(provider);
  const { connections, isLoading, startConnectionStatusPolling, disconnectConnection } = integration;
  // What is connected can be used while a further one is on its way.
  const isBusy = isLoading && !integration.isConnectionStatusPolling;
  // Shared by the action and the rows. The action keeps the raw isLoading, while the rows set
  // their own after the spread, so the later value wins. With isLoading and polling both true, the
  // action shows as loading but isBusy is false and the rows stay usable.
  const connect = { href: getConnectUrl(), onConnect: startConnectionStatusPolling, isLoading };
  // Chooses between a first connect and adding a further organisation, and holds back the settings
  // until there is something they could apply to.
  const isConnected = connections.length > 0;
  return (
    <OrgChannelLayout
      action={
        isConnected
          ? { kind: "add", label: "Add GitHub org", ...connect, analyticsId: "github-add-installation" }
          : { kind: "connect", ...connect, analyticsId: channelConnectionAnalyticsId("github") }
      }
      installations={connections.map((connection) => ({
        ...connect,
        connection,
        isLoading: isBusy,
        // Each row closes over its own connection, so disconnecting one leaves the others out of
        // the call.
        onDisconnect: () => void disconnectConnection(connection),
        analyticsId: `github-${connection.id}-connection`,
      }))}
      settings={isConnected && <GitHubSettings />}
    />
  );
}

/**
 * The toggles for an organisation with at least one GitHub connection. They are set for the
 * organisation and not for a single connection, as no connection is passed in.
 */
function GitHubSettings() {
  // One call of the hook serves all the toggles: the function it returns gives the props for the
  // key it is handed. The key must name the setting that the label describes, since nothing else
  // ties the two together.
  const setting = useChannelSetting();
  return (
    <>
      <ChannelSettingToggle
        {...setting("github_prs_as_user")}
        id="github-prs-as-user"
        label="Create pull requests as user"
        description="Pull requests created from action items will be authored by the user's account instead of the Korvel app."
        note="Issues, comments, and reviews will be authored by Korvel."
      />
      <ChannelSettingToggle
        {...setting("github_require_user_account")}
        id="github-require-user-account"
        label="Require a GitHub user account to access GitHub"
        description="When enabled, organization users will not be able to use this connection for read access. Each user will need to connect their own GitHub account for read & write access to code, Issues & PRs."
      />
      <ChannelSettingGroup
        title="Code review"
        description={
          <>
            Set granular controls for whom Korvel can approve or request changes on pull requests using{" "}
            <RestrictionsSettingsLink analyticsId="github-to-restrictions-link" />.
          </>
        }
      >
        <ChannelSettingToggle
          {...setting("github_review_can_approve")}
          id="github-review-can-approve"
          label="Allow approving pull requests"
          description="Allow Korvel to submit approving reviews on pull requests."
        />
        <ChannelSettingToggle
          {...setting("github_review_can_request_changes")}
          id="github-review-can-request-changes"
          label="Allow requesting changes on pull requests"
          description="Allow Korvel to submit reviews that request changes on pull requests."
        />
      </ChannelSettingGroup>
    </>
  );
}
