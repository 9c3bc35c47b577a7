import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { useFreshOrgSettings } from "@/client/settings/account/use-fresh-org-settings";
import { adminsOnly } from "@/client/settings/layout/admins-only";
import { SettingsPage } from "@/client/settings/layout/settings-page";
import { SettingsRow } from "@/client/settings/layout/settings-row";
import { SettingsSectionContent, SettingsSectionTitle } from "@/client/settings/layout/settings-section";
import { SettingsSwitch } from "@/client/settings/layout/settings-switch";
import { computerSettingsSearchEntries as entries } from "@/client/settings/search-entries/computer";

const SWITCH_ID = "computer-persist-disk";

/** How the organisation's remote sandboxes work. */
export function SandboxSettings() {
  usePageTitle("Sandbox");
  const { org, setOrg } = useFreshOrgSettings();
  const disabledReason = adminsOnly(useSession().user);
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Sandbox <AdminBadge />
          </>
        }
        description="Configure Korvel's remote sandbox for running commands and working with files."
      />
      <SettingsSectionContent>
        <SettingsRow setting={entries.persistDisk} htmlFor={SWITCH_ID}>
          <DisabledReason reason={disabledReason}>
            <SettingsSwitch
              id={SWITCH_ID}
              analyticsId={SWITCH_ID}
              checked={org.computer_persist_disk ?? false}
              onChange={(isKept) => void setOrg({ computer_persist_disk: isKept })}
              disabled={disabledReason !== null}
            />
          </DisabledReason>
        </SettingsRow>
      </SettingsSectionContent>
    </SettingsPage>
  );
}
