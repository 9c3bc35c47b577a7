import type { OrgConnection } from "@/api/types";
import { orgConnectionDisplay } from "@/client/connections/channels/view/installations/org-connection-display";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import { ConnectionDetails } from "./connection-details";

interface ConnectionDetailsDialogProps {
  readonly connection: OrgConnection | null | undefined;
  /** Whether this person may have the data indexed anew. */
  readonly canSync: boolean;
}

/** The entry of a connection's menu that shows what Korvel has indexed there. The dialog stays when the menu goes. */
export function ConnectionDetailsDialog({ connection, canSync }: ConnectionDetailsDialogProps) {
  const { showDialog, closeDialog } = useGlobalDialog();
  if (!connection) return null;
  const show = () =>
    showDialog(<ConnectionDetails connection={connection} canSync={canSync} onClose={closeDialog} />, {
      title: "Connection details",
      description: orgConnectionDisplay(connection)?.name ?? connection.name,
    });
  return (
    <DropdownMenuItem
      aria-haspopup="dialog"
      analyticsId={`${connection.data.type}-${connection.id}-view-details`}
      analyticsCategory="settings"
      onSelect={show}
    >
      View details
    </DropdownMenuItem>
  );
}
