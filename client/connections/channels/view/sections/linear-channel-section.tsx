/*
 * Describes the Linear channel to the section for single installations, which handles connecting
 * and disconnecting and shows the toggle and the footnote only once there is a connection.
 */
import { ChannelSettingToggle } from "../settings/channel-setting-toggle";
import { SecuritySettingsLink } from "../settings/settings-links";
import { useChannelSetting } from "../settings/use-channel-setting";
import { SingleInstallationSection } from "./single-installation-section";

/**
 * The settings element is created on every render, but LinearSettings and its hook run only when
 * the section passes it on.
 */
export function LinearChannelSection() {
  return (
    <SingleInstallationSection
      channelKey="linear"
      settings={<LinearSettings />}
      footnote={
        <>
          Manage automatic membership for Linear members in{" "}
          <SecuritySettingsLink analyticsId="linear-to-security-link" />.
        </>
      }
    />
  );
}

/**
 * Kept as its own component so that the settings hook runs only while the toggle is on screen.
 */
function LinearSettings() {
  const setting = useChannelSetting();
  return (
    <ChannelSettingToggle
      {...setting("linear_write_as_org")}
      id="linear-write-as-org"
      label="Write as Korvel"
      description="Changes to Linear (issues, comments, project updates, etc.) will be authored by the Korvel app instead of the user's personal account."
    />
  );
}
