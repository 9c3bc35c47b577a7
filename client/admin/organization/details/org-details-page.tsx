/*
 * Builds the page of organisation details from four sections: identity, work, meetings and
 * deletion. The organisation, its setter and the reason why editing may be barred are fetched once
 * here and handed to each section as one bundle, so they all work on the same values.
 */
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { adminsOnly } from "@/client/things/setting/layout/admins-only";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { useFreshOrgSettings } from "@/client/things/setting/use-fresh-org-settings";
import { DeleteOrganizationRow } from "./delete-organization-row";
import { MeetingDefaults } from "./meeting-defaults";
import { OrgIdentityRows } from "./org-identity-rows";
import { WorkDefaults } from "./work-defaults";

/** What the organisation is called, and what holds in it wherever nobody chooses anything else. */
export function OrgDetailsPage() {
  usePageTitle("Details");
  // The sections call `setOrg` with just the fields that change, such as `{ name }`. The logo
  // field also relies on its promise giving something falsy when the change couldn't be stored.
  const { org, setOrg } = useFreshOrgSettings();
  // `null` means the reader may edit. The sections compare with `null` and don't test for
  // truthiness, so even an empty text would disable their controls.
  const settings = { org, setOrg, disabledReason: adminsOnly(useSession().user) };
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Details <AdminBadge />
          </>
        }
        description="Your organization's name and logo, and what holds where nobody chooses anything else."
      />
      <SettingsSectionContent>
        <OrgIdentityRows {...settings} />
      </SettingsSectionContent>
      <SettingsSectionContent>
        <WorkDefaults {...settings} />
      </SettingsSectionContent>
      <SettingsSectionContent>
        <MeetingDefaults {...settings} />
      </SettingsSectionContent>
      <SettingsSectionContent>
        <DeleteOrganizationRow {...settings} />
      </SettingsSectionContent>
    </SettingsPage>
  );
}
