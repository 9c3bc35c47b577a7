/*
 * Runs the dialog body for a connection and passes the parts it yields to the caller's layout,
 * while keeping the sharing dialog beside that layout. The caller can thus place the actions
 * freely, even in a header, and the dialog's state isn't tied to where they stand.
 */
import { type ReactNode, useState } from "react";
import type { Connection } from "@/api/types";
import {
  ConnectionDialogBody,
  type ConnectionDialogParts,
} from "@/client/connections/dialog/connection-dialog-body";
import { shareableConnectionId } from "@/client/connections/sharing/model/shareable-connection";
import { ConnectionSharingPanel } from "@/client/connections/sharing/panel/connection-sharing-panel";
import { useSession } from "@/client/core/session/session";
import { Dialog, DialogContent, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";

interface ConnectorAccountScopeProps {
  readonly row: Connection;
  readonly children: (parts: ConnectionDialogParts) => ReactNode;
}

/** Gives whoever lays out a connection what can be said and done about it, and holds the dialogs for that. */
export function ConnectorAccountScope({ row, children }: ConnectorAccountScopeProps) {
  const { user } = useSession();
  const [isSharing, setIsSharing] = useState(false);
  // Without such an id there is no dialog at all. With one, the panel gets a copy of the row that
  // carries this id in place of its own.
  const shareableId = shareableConnectionId(row, user?.id);
  return (
    <>
      <ConnectionDialogBody connection={row} onShare={() => setIsSharing(true)}>
        {children}
      </ConnectionDialogBody>
      {shareableId && (
        <Dialog open={isSharing} onOpenChange={(open) => setIsSharing(open)}>
          <DialogContent className="max-w-120">
            <DialogHeader>
              <DialogTitle className="wrap-anywhere">Share {row.name}</DialogTitle>
            </DialogHeader>
            <ConnectionSharingPanel
              connection={{ ...row, id: shareableId }}
              onNavigateAway={() => setIsSharing(false)}
            />
          </DialogContent>
        </Dialog>
      )}
    </>
  );
}
