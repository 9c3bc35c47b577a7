/*
 * Draws the settings page that shows an organisation's members and its invitations in two tabs,
 * under a summary of the invite policy. The address's search holds both the chosen tab and the
 * wish to open the invite dialog, so the component keeps no state of its own. Tab clicks and the
 * dialog's callbacks go through changeSearch, which navigates, and the new values come back
 * through useSearch. A link to this page can therefore open it on the invitees or with the dialog
 * showing.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AppLink } from "@/client/kit/basics/app-link";
import { Tabs, TabsContent, TabsList, TabsTrigger } from "@/client/kit/tabs/tabs";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { InvitationsList } from "./invitations/invitations-list";
import { InviteMemberDialog } from "./invitations/invite-member-dialog";
import { invitePolicySummary } from "./invitations/invite-rules";
import { MembersList } from "./list/members-list";

interface MembersSearch {
  /** Without it the members are shown. */
  readonly tab?: "invitees" | undefined;
  /** Asks for the dialog that invites somebody. */
  readonly invite?: true | undefined;
}

/** Who belongs to the organisation, and who was invited to it. */
export function MembersPage() {
  usePageTitle("Members");
  const { user } = useSession();
  const { tab, invite }: MembersSearch = useSearch({ strict: false });
  const navigate = useNavigate();
  // The spread comes last, so a key passed as undefined clears the current value, while a key left
  // out keeps it. With invite true and no tab, onSuccess leads to tab "invitees" and no invite.
  // The merge starts from the last render's values, so a change of both keys belongs in one call.
  // Replacing the history entry keeps Back from stepping through tabs.
  const changeSearch = (changes: MembersSearch) =>
    void navigate({ to: "/settings/org/members", search: { tab, invite, ...changes }, replace: true });

  // Only "invitees" is ever written to the search; choosing the members removes the key, and the
  // fallback to "members" selects that tab again. Closing the dialog navigates only if the search
  // had asked for it.
  return (
    <SettingsPage>
      <SettingsSectionTitle title="Members" description="Invite members to your organization." />
      <SettingsSectionContent className="px-0">
        <p className="border-border border-b px-4 py-3 text-sm">
          {invitePolicySummary(user?.organization)}{" "}
          <AppLink
            to="/settings/org/security"
            className="inline text-sm"
            analyticsId="members-manage-security"
            analyticsCategory="settings"
          >
            Manage in Security
          </AppLink>
          .
        </p>
        <Tabs
          value={tab ?? "members"}
          onValueChange={(next) => changeSearch({ tab: next === "invitees" ? next : undefined })}
          className="gap-0"
        >
          <div className="flex items-center justify-between gap-3 px-4 pt-4 pb-1">
            <TabsList>
              <TabsTrigger value="members">Members</TabsTrigger>
              <TabsTrigger value="invitees">Invitees</TabsTrigger>
            </TabsList>
            <InviteMemberDialog
              defaultOpen={invite === true}
              onClose={() => invite && changeSearch({ invite: undefined })}
              onSuccess={() => changeSearch({ invite: undefined, tab: "invitees" })}
            />
          </div>
          <TabsContent value="members">
            <MembersList />
          </TabsContent>
          <TabsContent value="invitees">
            <InvitationsList />
          </TabsContent>
        </Tabs>
      </SettingsSectionContent>
    </SettingsPage>
  );
}
