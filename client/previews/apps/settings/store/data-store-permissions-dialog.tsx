/*
 * Joins two parts in one dialog: the list of people with access to the store, and the section for
 * its tables. Both follow from the caller's own level: an owner gets a way to save the list and
 * may manage the tables, while for others the save callback is left out. Saving runs from the list
 * through the revision-aware wrapper to the mutation for this store.
 */
import type { DataStore } from "@/api/types";
import { ShareGrantsContent } from "@/client/canvas/sharing/grants/share-grants-content";
import { Separator } from "@/client/kit/basics/separator";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { DATA_STORE_LEVELS } from "@/client/previews/apps/settings/model/settings-levels";
import { useSaveDataStorePermissions } from "@/client/previews/apps/settings/settings-changes";
import { usePermissionListSave } from "@/client/previews/apps/settings/use-permission-list-save";
import { DataStoreTablesSection } from "./data-store-tables-section";

interface DataStorePermissionsDialogProps {
  readonly store: DataStore;
  readonly open: boolean;
  /**
   * The parent holds the open state. It is also called with false when somebody goes from the list
   * to a user's profile, so the dialog doesn't stay over that page.
   */
  readonly onOpenChange: (open: boolean) => void;
}

/** Sets who may use a data store, and whose rows they see in its tables. */
export function DataStorePermissionsDialog({ store, open, onOpenChange }: DataStorePermissionsDialogProps) {
  const saving = useSaveDataStorePermissions(store.id);
  // The revision is that of the permissions being shown, and the wrapper supplies the request
  // body; this callback only adds the store's id to the path.
  const replace = usePermissionListSave(store.permissions_revision, (body) =>
    saving.mutateAsync({ params: { path: { store_id: store.id } }, body }),
  );
  const isOwner = store.your_level === "owner";
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>Data store permissions</DialogTitle>
          <DialogDescription>
            Access to {store.name} applies to people and Korvel using it directly, and to every app set to
            inherit from it.{isOwner && " People you add will be added as viewers."}
          </DialogDescription>
        </DialogHeader>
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
      </DialogContent>
    </Dialog>
  );
}
