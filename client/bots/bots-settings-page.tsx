/*
 * Frames the list of bots as a settings page and ties its edit dialog to the address. `editBotId`
 * is read from the search part and passed down; when the dialog closes, the list calls back and
 * the id is removed.
 */
import { useNavigate, useSearch } from "@tanstack/react-router";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { AdminBadge } from "@/client/kit/basics/access-badges";
import { SettingsPage } from "@/client/things/setting/layout/settings-page";
import {
  SettingsSectionContent,
  SettingsSectionTitle,
} from "@/client/things/setting/layout/settings-section";
import { BotUsersList } from "./bot-users-list";

/** The bots of the organisation. An address may ask to edit one. */
export function BotsSettingsPage() {
  usePageTitle("Bots");
  const navigate = useNavigate();
  const { editBotId }: { readonly editBotId?: string } = useSearch({ strict: false });
  return (
    <SettingsPage>
      <SettingsSectionTitle
        title={
          <>
            Bots <AdminBadge />
          </>
        }
        description="Manage bot users in your organization."
      />
      <SettingsSectionContent className="px-0">
        <BotUsersList
          editBotId={editBotId}
          onEditDialogClose={() =>
            void navigate({
              to: "/settings/org/bots",
              // Other search values stay as they are. The history entry is replaced, so going back
              // doesn't open the closed dialog again.
              search: (current) => ({ ...current, editBotId: undefined }),
              replace: true,
            })
          }
        />
      </SettingsSectionContent>
    </SettingsPage>
  );
}
