/*
 * Joins two editors in one dialog: the list of who may use a store, and the row rules of its
 * tables. The list is saved as a whole, under the revision of the store being shown, while the
 * table section reads and saves on its own. Whether the user owns the store decides if either part
 * can be edited.
 */
import type { DataStore } from "@/api/types";
import { DATA_STORE_LEVELS } from "@/client/apps/settings/model/settings-levels";
import { useSaveDataStorePermissions } from "@/client/apps/settings/settings-changes";
import { SettingsDialog } from "@/client/apps/settings/settings-dialog";
import { usePermissionListSave } from "@/client/apps/settings/use-permission-list-save";
import { Separator } from "@/client/kit/basics/separator";
import { ShareGrantsContent } from "@/client/things/sharing/grants/share-grants-content";
import { DataStoreTablesSection } from "./data-store-tables-section";

interface DataStorePermissionsDialogProps {
  /**
   * Supplies the list, its revision and the user's own level, so a fresh store from the parent
   * renews all three together.
   */
  readonly store: DataStore;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Sets who may use a data store, and whose rows they see in its tables. */
export function DataStorePermissionsDialog({ store, open, onOpenChange }: DataStorePermissionsDialogProps) {
  const saving = useSaveDataStorePermissions(store.id);
  // The mutation needs the store's id in its path, while the list save knows only the body with
  // the expected revision and the permissions. This function joins the two and hands back the
  // answer, from which the next revision is taken.
  const replace = usePermissionListSave(store.permissions_revision, (body) =>
    saving.mutateAsync({ params: { path: { store_id: store.id } }, body }),
  );
  // Only "owner" counts here; an editor of the store sees the same dialog without a `replace`
  // function and with table rules as plain text.
  const isOwner = store.your_level === "owner";
  return (
    <SettingsDialog
      open={open}
      onOpenChange={onOpenChange}
      title="Data store permissions"
      description={`Access to ${store.name} applies to people and Korvel using it directly, and to every app set to inherit from it.${
        isOwner ? " People you add will be added as viewers." : ""
      }`}
    >
      <ShareGrantsContent
        permissions={store.permissions}
        levels={DATA_STORE_LEVELS}
        defaultLevel="viewer"
        replace={isOwner ? replace : undefined}
        entityLabel="data store"
        analyticsCategory="share-data-store-dialog"
        onNavigateToUserProfile={() => onOpenChange(false)}
      />
      <Separator />
      <DataStoreTablesSection storeId={store.id} canManage={isOwner} />
    </SettingsDialog>
  );
}
