/*
 * Draws the sandbox page, whose one switch decides whether the organisation's sandboxes keep their
 * disk. The switch shows the organisation's stored value and writes the opposite through setOrg,
 * without a state of its own. People who aren't admins see the same page with the switch disabled
 * and the reason given.
 */
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { adminsOnly } from "@/client/things/setting/layout/admins-only";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { computerSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/computer";
import { useFreshOrgSettings } from "@/client/things/setting/use-fresh-org-settings";

/**
 * Must be the same for the row's label and the switch, so that a click on the label reaches it;
 * analytics uses it as well.
 */
const SWITCH_ID = "computer-persist-disk";

/** How the organisation's remote sandboxes work. */
export function SandboxSettings() {
  usePageTitle("Sandbox");
  const { org, setOrg } = useFreshOrgSettings();
  // Null for admins. The comparison with null below turns any reason into a disabled switch.
  const disabledReason = adminsOnly(useSession().user);
  // A value that was never stored shows as off. A change sends only computer_persist_disk, so
  // other settings of the organisation aren't part of the request.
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
