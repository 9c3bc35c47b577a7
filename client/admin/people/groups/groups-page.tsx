/*
 * Places the groups section on a settings page with its heading, an admin badge and a description,
 * and sets the page title. Roles aren't checked here: GroupsSection finds out whether the viewer
 * is an admin and passes that on.
 */
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { GroupsSection } from "./groups-section";

/** The organisation's groups. Everybody sees them, admins change them. */
export function GroupsPage() {
  usePageTitle("Groups");
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Groups <AdminBadge />
          </>
        }
        description="Organize members into groups to manage and share with many people at once."
      />
      <SettingsSectionContent className="overflow-hidden px-0">
        <GroupsSection />
      </SettingsSectionContent>
    </SettingsPage>
  );
}
