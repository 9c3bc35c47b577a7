/*
 * Puts two settings with separate saves into one dialog: the list of people who can edit the app,
 * and the access that the app gives to its data. The list is saved as a whole together with a
 * revision, through a helper that gets the sending function from here. The section on data handles
 * its own requests and appears only if the app is bound to a store.
 */
import type { AppDataStore, AppPermissions } from "@/api/types";
import { APP_LEVELS } from "@/client/apps/settings/model/settings-levels";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import { Separator } from "@/client/kit/basics/separator";
import { ShareGrantsContent } from "@/client/things/sharing/grants/share-grants-content";
import { AppDataAccessSection } from "./app-data-access-section";
import { useSaveAppPermissions } from "./settings-changes";
import { SettingsDialog } from "./settings-dialog";
import { usePermissionListSave } from "./use-permission-list-save";

interface AppPermissionsDialogProps {
  readonly appId: string;
  readonly permissions: AppPermissions;
  /** The store whose data the app shows, if there is one. */
  readonly binding: AppDataStore | null | undefined;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Sets who may change an app, and what those who open it may do with its data. */
export function AppPermissionsDialog({
  appId,
  permissions,
  binding,
  open,
  onOpenChange,
}: AppPermissionsDialogProps) {
  const organization = useOrganizationName();
  const saving = useSaveAppPermissions(appId);
  // Starts from the revision that came with the shown list. The helper gets the promise of
  // mutateAsync, so it can tell when a save is done and whether it failed, which mutate wouldn't
  // reveal.
  const replace = usePermissionListSave(permissions.permissions_revision, (body) =>
    saving.mutateAsync({ params: { path: { app_id: appId } }, body }),
  );
  // An editor can open this dialog too, but gets no replace function and reads in the description
  // that owners decide.
  const isOwner = permissions.your_level === "owner";
  return (
    <SettingsDialog
      open={open}
      onOpenChange={onOpenChange}
      title="App permissions"
      description={`Everyone in ${organization} can open this app. ${
        isOwner ? "People you add can edit its code and name." : "Only owners can change who can edit."
      }`}
    >
      <ShareGrantsContent
        permissions={permissions.grantees}
        levels={APP_LEVELS}
        defaultLevel="editor"
        replace={isOwner ? replace : undefined}
        entityLabel="app"
        analyticsCategory="share-app-dialog"
        listTitle="Who can edit"
        onNavigateToUserProfile={() => onOpenChange(false)}
      />
      {binding && (
        <>
          <Separator />
          <AppDataAccessSection appId={appId} storeId={binding.store_id} access={binding.access} />
        </>
      )}
    </SettingsDialog>
  );
}
