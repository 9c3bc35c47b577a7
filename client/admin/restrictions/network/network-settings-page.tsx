/*
 * Puts together the network page: a switch for the network as a whole, the mode, the additional
 * domains and the outgoing addresses. The switch and the mode write the same field, network_mode,
 * where "block_all" stands for off. The page reads the organisation once and hands it, its setter
 * and the reason for disabling down to the rows. Which rows appear follows from the mode alone.
 */
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { AppLink } from "@/client/kit/basics/app-link";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { adminsOnly } from "@/client/things/setting/layout/admins-only";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { networkSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/network";
import { useFreshOrgSettings } from "@/client/things/setting/use-fresh-org-settings";
import { AdditionalDomainsRow } from "./additional-domains-row";
import { EgressIpsRow } from "./egress-ips-row";
import { NetworkModeRow } from "./network-mode-row";

/**
 * Serves as the switch's id, as the target of the row's label and as the analytics id.
 */
const SWITCH_ID = "computer-network-access";

/** What the organisation's web tools and sandboxes reach. */
export function NetworkSettingsPage() {
  usePageTitle("Network");
  const settings = useFreshOrgSettings();
  const { org, setOrg } = settings;
  // Null for those who may change the settings; otherwise the reason, which disables the switch
  // and both editable rows.
  const disabledReason = adminsOnly(useSession().user);
  // Only "block_all" counts as off, so an organisation without a stored mode appears as switched
  // on.
  const isOn = org.network_mode !== "block_all";
  // Additional domains matter for "trusted_sources" and "manual". Under "allow_all" the list would
  // decide nothing, so its row is left out, and with "block_all" isOn is already false.
  const hasAllowlist = isOn && org.network_mode !== "allow_all";
  // Switching on writes "trusted_sources", whatever the mode was before: "manual" switched off and
  // on again ends as "trusted_sources". The list of domains isn't part of that change.
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Network <AdminBadge />
          </>
        }
        description={
          <>
            Configure settings for web fetch and sandbox network access. These are defaults: network{" "}
            <AppLink
              to="/settings/org/restrictions"
              analyticsId="network-to-restrictions-link"
              analyticsCategory="settings"
              className="font-normal text-sm"
            >
              restrictions
            </AppLink>{" "}
            on the organization, user groups, or agents override them and can allow more or less access.
          </>
        }
      />
      <SettingsSectionContent>
        <SettingsRow setting={entries.access} htmlFor={SWITCH_ID}>
          <DisabledReason reason={disabledReason}>
            <SettingsSwitch
              id={SWITCH_ID}
              analyticsId={SWITCH_ID}
              checked={isOn}
              onChange={(on) => void setOrg({ network_mode: on ? "trusted_sources" : "block_all" })}
              disabled={disabledReason !== null}
            />
          </DisabledReason>
        </SettingsRow>
        {isOn && <NetworkModeRow {...settings} disabledReason={disabledReason} />}
        {hasAllowlist && <AdditionalDomainsRow {...settings} disabledReason={disabledReason} />}
        <EgressIpsRow />
      </SettingsSectionContent>
    </SettingsPage>
  );
}
