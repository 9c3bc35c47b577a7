/*
 * Turns the integration state of a channel into the props of the shared layout, for channels that
 * have one connection. Discord and Zoom use it as it is, while other sections pass in settings and
 * a footnote.
 */
import { channelConnectionAnalyticsId } from "@/client/connections/channels/catalogue/org-channels";
import { orgChannelSystems } from "@/client/things/connection/org-channel-systems";
import { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";
import { singleInstallationState } from "../channel-state";
import { OrgChannelLayout, type OrgChannelLayoutProps } from "../org-channel-layout";

interface SingleInstallationSectionProps extends Pick<OrgChannelLayoutProps, "settings" | "footnote"> {
  /**
   * Limited to the channels that use this section, so passing another key is a type error.
   */
  readonly channelKey: "discord" | "microsoft_teams" | "linear" | "zoom";
}

/** A channel with one connection for the whole organisation. Its settings count once there is that connection. */
export function SingleInstallationSection({
  channelKey,
  settings,
  footnote,
}: SingleInstallationSectionProps) {
  const { provider, getConnectUrl } = orgChannelSystems[channelKey];
  const state = singleInstallationState(useOrgIntegrationConnection(provider), {
    href: getConnectUrl(),
    analyticsId: channelConnectionAnalyticsId(channelKey),
  });
  // Spreading false adds no props, so without a connection the layout receives neither settings
  // nor footnote.
  const isConnected = state.installations.length > 0;
  return <OrgChannelLayout {...state} {...(isConnected && { settings, footnote })} />;
}

export function DiscordChannelSection() {
  return <SingleInstallationSection channelKey="discord" />;
}

export function ZoomChannelSection() {
  return <SingleInstallationSection channelKey="zoom" />;
}
