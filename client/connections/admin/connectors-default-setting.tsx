/*
 * Lets an admin switch the organisation's default for connectors, saving as soon as the switch is
 * pressed. The switch shows what the session's organisation says, so a success has to write the
 * returned organisation back into the session. After a failure there is only a toast, and the
 * switch stays as it was.
 */
import { useApiMutation } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { useSetSessionOrganization } from "@/client/core/session/use-set-session-organization";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { SettingsSectionContent } from "@/client/things/setting/layout/settings-section";
import { SettingsSwitch } from "@/client/things/setting/layout/settings-switch";
import { connectionSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/connections";
import { invalidateConnectorSettings } from "./use-connector-settings";

const ID = "connections-default-enabled";

/** What holds for connectors that no admin has decided about. */
export function ConnectorsDefaultSetting() {
  // Without an organisation the switch shows as on but can't be used.
  const organization = useSession().user?.organization;
  const setSessionOrganization = useSetSessionOrganization();
  const { mutate, isPending } = useApiMutation("patch", "/organization", {
    onError: (error) => showErrorToast(error),
    async onSuccess({ data }, _variables, _result, { client }) {
      if (data) setSessionOrganization(data);
      showSuccessToast("Connector default updated");
      // The default bears on the listed connectors, so their settings have to be read again.
      // Awaiting this keeps the mutation pending and the switch disabled until the invalidation is
      // done.
      await invalidateConnectorSettings(client);
    },
  });
  return (
    <SettingsSectionContent>
      <SettingsRow setting={entries.defaultEnabled} htmlFor={ID}>
        <SettingsSwitch
          id={ID}
          analyticsId="admin-connections-default-enabled"
          checked={organization?.user_connections_default_enabled ?? true}
          onChange={(isEnabled) => mutate({ body: { user_connections_default_enabled: isEnabled } })}
          disabled={isPending || !organization}
        />
      </SettingsRow>
    </SettingsSectionContent>
  );
}
