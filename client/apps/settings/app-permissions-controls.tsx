/*
 * Sums up an app's permissions on a button that opens the dialog for them, followed by the state
 * of its data store. The grantees come in through the props, while the store's binding is fetched
 * here with the app and shared by the summary, the dialog and the store's own control. Whether the
 * dialog is open is the one piece of local state.
 */
import { useState } from "react";
import type { AppPermissions } from "@/api/types";
import { dataAccessOption } from "@/client/apps/settings/model/data-access";
import { describeGrantees } from "@/client/apps/settings/model/describe-grantees";
import { DataStorePermissionsButton } from "@/client/apps/settings/store/data-store-permissions-button";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { AdminBarButton, AdminBarChip } from "./admin-bar-chip";
import { AppPermissionsDialog } from "./app-permissions-dialog";
import { BarSeparator } from "./bar-separator";

interface AppPermissionsControlsProps {
  readonly appId: string;
  readonly permissions: AppPermissions;
}

/** Who may change the app and what its users may do with its data, each with the dialog that sets it. */
export function AppPermissionsControls({ appId, permissions }: AppPermissionsControlsProps) {
  const { user } = useSession();
  const [isOpen, setIsOpen] = useState(false);
  const { data } = useApiQuery("get", "/apps/{app_id}", { params: { path: { app_id: appId } } });
  const binding = data?.data.data_store;
  // Viewers have to go before the names are joined: without levels, an entry for the organization
  // reads "Everyone" whatever it allows, and a mere viewer entry would become "Everyone can edit".
  const editors = permissions.grantees.filter(({ permission_level }) => permission_level !== "viewer");
  // The reader and Ben give "You and Ben can edit", the reader alone "Only you can edit", and an
  // empty list "No one can edit".
  const parts = [`${describeGrantees(editors, user?.id, { levels: false })} can edit`];
  // Missing while the app loads as well as when it has no store; the button then shows the editors
  // alone.
  if (binding) parts.push(dataAccessOption(binding.access).summary);

  // The store's part at the end waits for the app's answer, so "None" isn't claimed while the
  // binding is still unknown.
  return (
    <>
      <Tooltip content="Who can edit this app and what people who open it can do with its data">
        <AdminBarButton
          icon="IconAppstore"
          label="App permissions"
          parts={parts}
          analyticsId="open-app-share-dialog"
          onClick={() => setIsOpen(true)}
        />
      </Tooltip>
      <AppPermissionsDialog
        appId={appId}
        permissions={permissions}
        binding={binding}
        open={isOpen}
        onOpenChange={setIsOpen}
      />
      {data && (
        <>
          <BarSeparator />
          {binding ? (
            <DataStorePermissionsButton storeId={binding.store_id} />
          ) : (
            <AdminBarChip icon="IconServer1" label="Data store" parts={["None"]} />
          )}
        </>
      )}
    </>
  );
}
