/*
 * Reads one data store and turns the result into a chip in the admin bar. While there is no store
 * the button is disabled and says that it is loading; a failed read with nothing cached gives a
 * chip that only explains the missing access. Once the store is there, its name and a summary of
 * its grantees are shown, and a click sets the local open state that the dialog shares.
 */
import { useState } from "react";
import { AdminBarButton, AdminBarChip } from "@/client/apps/settings/admin-bar-chip";
import { describeGrantees } from "@/client/apps/settings/model/describe-grantees";
import { useApiQuery } from "@/client/core/api/queries";
import { useSession } from "@/client/core/session/session";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { DataStorePermissionsDialog } from "./data-store-permissions-dialog";

/**
 * Spread into both the plain chip and the button, so icon and label stay the same whichever of
 * them is drawn.
 */
const LOOK = { icon: "IconServer1", label: "Data store permissions" } as const;

/** Says who may use the data behind an app, and opens the dialog that sets it. */
export function DataStorePermissionsButton({ storeId }: { readonly storeId: string }) {
  const { user } = useSession();
  const [isOpen, setIsOpen] = useState(false);
  const { data, isError } = useApiQuery("get", "/data_stores/{store_id}", {
    params: { path: { store_id: storeId } },
  });
  const store = data?.data;
  // A later read can fail while an earlier answer is still held. The store then wins, and the
  // button goes on working with what was last read.
  if (isError && !store) {
    return (
      <Tooltip content="You don't have access to the data store this app uses">
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard has no other way to the reason. */}
        <span tabIndex={0} className="rounded-md px-1.5">
          <AdminBarChip {...LOOK} parts={["No access"]} />
        </span>
      </Tooltip>
    );
  }
  // The dialog needs a whole store, so it is mounted only when there is one. It gets the same
  // query data as the button, and a fresh read updates both.
  return (
    <>
      <Tooltip content="Who can use this data store, directly and in apps that inherit from it, and the row rules of its tables">
        <AdminBarButton
          {...LOOK}
          parts={store ? [store.name, describeGrantees(store.permissions, user?.id)] : ["Loading"]}
          disabled={!store}
          analyticsId="open-data-store-share-dialog"
          onClick={() => setIsOpen(true)}
        />
      </Tooltip>
      {store && <DataStorePermissionsDialog store={store} open={isOpen} onOpenChange={setIsOpen} />}
    </>
  );
}
