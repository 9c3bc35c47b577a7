/*
 * Describes the Microsoft Teams channel to the section for single installations. The settings slot
 * holds instructions and a marketplace link instead of a toggle, because connecting the tenant and
 * installing the app are two separate steps.
 */
import { ExternalLink } from "@/client/kit/basics/external-link";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { env } from "@/shared/env/page-env";
import { SecuritySettingsLink } from "../settings/settings-links";
import { SingleInstallationSection } from "./single-installation-section";

/**
 * The row and the footnote appear only after the tenant is connected, which matches the order
 * given in the text: connect first, then install. The marketplace address comes from the page's
 * environment, so it isn't fixed here.
 */
export function MicrosoftTeamsChannelSection() {
  return (
    <SingleInstallationSection
      channelKey="microsoft_teams"
      settings={
        <SettingsRow
          label="Install the Teams app"
          subTitle={
            <>
              Install Korvel from the{" "}
              <ExternalLink
                href={env.TEAMS_MARKETPLACE_URL}
                className="inline font-normal text-xs"
                analyticsId="microsoft-teams-marketplace-link"
                analyticsCategory="settings"
              >
                Microsoft Teams marketplace
              </ExternalLink>{" "}
              after connecting your tenant. If your organization manages Teams apps centrally, an admin needs
              to approve Korvel in the Teams Admin Center before users can install it.
            </>
          }
        />
      }
      footnote={
        <>
          Manage automatic membership for Microsoft Teams members in{" "}
          <SecuritySettingsLink analyticsId="microsoft-teams-to-security-link" />.
        </>
      }
    />
  );
}
