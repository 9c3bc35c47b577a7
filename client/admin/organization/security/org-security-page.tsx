/*
 * Puts together the security page: domains, join policies, join instructions and the identity
 * provider. The organisation's settings, the reason why somebody can't change them and the
 * identity setup are worked out once here and passed down, so the sections agree with each other.
 * The domains and the identity provider sections both open the outside service through that one
 * setup.
 */
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { adminsOnly } from "@/client/things/setting/layout/admins-only";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
  SettingsSubsection,
} from "@/client/things/setting/layout/settings-section";
import { useFreshOrgSettings } from "@/client/things/setting/use-fresh-org-settings";
import { DomainsRow } from "./domains-row";
import { JoinInstructionRows } from "./join-instructions";
import { JoinPolicyRows } from "./join-policy-rows";
import { SignInRows } from "./sign-in-rows";
import { useIdentitySetup } from "./use-identity-setup";

/** Who belongs to the organisation, how they come in, and what vouches for them. */
export function OrgSecurityPage() {
  usePageTitle("Security");
  const { org, setOrg } = useFreshOrgSettings();
  // Null for admins; otherwise the text that the sections show, and by which they disable their
  // controls.
  const disabledReason = adminsOnly(useSession().user);
  const settings = { org, setOrg, disabledReason };
  // Called once for all sections: there is one focus listener, and while one setup page is being
  // asked for, `isOpening` disables the buttons for the others too.
  const setup = useIdentitySetup();
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Security <AdminBadge />
          </>
        }
        description="Choose who can join your organization, and how members sign in."
      />
      <SettingsSectionContent>
        <DomainsRow {...setup} disabledReason={disabledReason} />
      </SettingsSectionContent>
      <SettingsSubsection title="Join policies">
        <SettingsSectionContent>
          <JoinPolicyRows {...settings} />
        </SettingsSectionContent>
      </SettingsSubsection>
      <SettingsSubsection title="Join instructions">
        <SettingsSectionContent>
          <JoinInstructionRows disabledReason={disabledReason} />
        </SettingsSectionContent>
      </SettingsSubsection>
      <SettingsSubsection title="Identity provider">
        <SettingsSectionContent>
          <SignInRows {...settings} {...setup} />
        </SettingsSectionContent>
      </SettingsSubsection>
    </SettingsPage>
  );
}
