/*
 * Puts the profile page together from three titled sections: the person's own fields, their
 * defaults and the consent to support access. The settings are taken from one hook call and spread
 * into the first two sections, so all of them read the same `user` and write through the same
 * `setUser`. The consent is simple enough to be wired up right here.
 */
import type { ReactNode } from "react";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { profileSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/profile";
import { useUserAndOrgSettings } from "@/client/things/setting/use-user-and-org-settings";
import { ProfileDefaults } from "./profile-defaults";
import { ProfileFields } from "./profile-fields";

/**
 * Joins the row's label to its switch and names the switch in analytics.
 */
const SUPPORT_ACCESS_ID = "support-access-consent";

/** Of one's own person, and of what Korvel does for it unless told otherwise. */
export function ProfileSettingsPage() {
  usePageTitle("Profile");
  const settings = useUserAndOrgSettings();
  // Needed here for the consent only. A consent that was never given or refused shows as off.
  const { user, setUser } = settings;
  return (
    <SettingsPage>
      <Section title="Profile">
        <ProfileFields {...settings} />
      </Section>
      <Section title="Defaults">
        <ProfileDefaults {...settings} />
      </Section>
      <Section title="Support">
        <SettingsSectionContent>
          <SettingsRow setting={entries.supportAccessConsent} htmlFor={SUPPORT_ACCESS_ID}>
            <SettingsSwitch
              id={SUPPORT_ACCESS_ID}
              analyticsId={SUPPORT_ACCESS_ID}
              checked={user.support_access_granted ?? false}
              onChange={(isGranted) => void setUser({ support_access_granted: isGranted })}
            />
          </SettingsRow>
        </SettingsSectionContent>
      </Section>
    </SettingsPage>
  );
}

/**
 * Gives every part of the page the same heading and spacing.
 */
function Section({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  return (
    <section className="not-last:mb-4 flex w-full flex-col gap-4">
      <SettingsSectionTitle title={title} />
      {children}
    </section>
  );
}
