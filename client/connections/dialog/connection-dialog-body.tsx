/*
 * Works out from one connection which notices, account actions, buttons and QR code apply, and
 * hands them to a render function both as separate parts and assembled into one body. The caller
 * decides on the layout, while the dialogs that the buttons open are rendered here, next to
 * whatever the caller returns. A single state value names the open dialog: buttons and account
 * actions set it, and the dialogs read it. Deleting and disconnecting are started here without
 * being awaited, so the dialogs close before the outcome is known.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import type { Connection } from "@/api/types";
import { CustomMcpServerDialog } from "@/client/connections/mcp/custom-mcp-server-dialog";
import { deleteMcpServer } from "@/client/connections/mcp/delete-mcp-server";
import { DeleteMcpServerDialog } from "@/client/connections/mcp/delete-mcp-server-dialog";
import { ManageCalendarsDialog } from "@/client/connections/setup/manage-calendars-dialog";
import { shareableConnectionId } from "@/client/connections/sharing/model/shareable-connection";
import { ConnectionShareButton } from "@/client/connections/sharing/panel/connection-share-button";
import { useSession } from "@/client/core/session/session";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import {
  getCalendarAccountId,
  getConnectQrInfo,
  isConnectionSharedWithOrg,
  isOrgWideConnector,
} from "@/client/things/connection/connection";
import { disconnectUserListing } from "@/client/things/connection/user-connection-listing-disconnect";
import { ConnectionAccount } from "./account/connection-account";
import { type ConnectionAccountAction, connectionAccountActions } from "./account/connection-account-action";
import { ConnectionAccountActionButton } from "./account/connection-account-action-button";
import { connectAddress } from "./connect-address";
import { ConnectQrCode } from "./connect-qr-code";
import { ConnectionConnectControl } from "./connection-connect-control";
import { connectionNotices } from "./connection-notices";
import { CopyConnectorLinkButton } from "./copy-connector-link-button";
import { ReceivedConnection } from "./received-connection";
import { useConnectTracking } from "./use-connect-tracking";

/** What can be said and done about a connection, for whoever lays it out. */
export interface ConnectionDialogParts {
  /** All of it, as a dialog shows it. */
  readonly body: ReactNode;
  /**
   * Null when there is nothing to tell. `body` already contains it, as it does the other parts, so
   * a layout uses either `body` or the single parts.
   */
  readonly notices: ReactNode;
  /**
   * Plain data rather than elements, so that a caller can draw the actions its own way; `body`
   * draws each as a `ConnectionAccountActionButton`.
   */
  readonly accountActions: readonly ConnectionAccountAction[];
  /** Buttons. */
  readonly actions: ReactNode;
  /**
   * Null once the connection is connected, or when it has no QR information.
   */
  readonly qrCode: ReactNode;
}

interface ConnectionDialogBodyProps {
  readonly connection: Connection;
  /** Closes the dialog around it. */
  readonly requestClose?: (() => void) | undefined;
  /** Shows with whom the connection is shared. */
  readonly onShare?: (() => void) | undefined;
  /**
   * A function, so that the caller picks the parts while the dialogs for calendars, editing and
   * deleting stay rendered beside its result.
   */
  readonly children: (parts: ConnectionDialogParts) => ReactNode;
}

/** What a connection is and what can be done with it, the same in its dialog and on its page. */
export function ConnectionDialogBody({
  connection,
  requestClose,
  onShare,
  children,
}: ConnectionDialogBodyProps) {
  const queryClient = useQueryClient();
  const { startTracking } = useConnectTracking(connection);
  // One value for three dialogs keeps more than one from being open at a time; undefined means
  // that none is.
  const [opened, setOpened] = useState<"calendars" | "edit" | "delete">();
  // Makes the controlled props of one dialog. With `opened` at "edit", `openState("edit")` gives
  // `open: true` and the other two give false; closing sets the value back to undefined.
  const openState = (name: typeof opened) => ({
    open: opened === name,
    onOpenChange: (open: boolean) => setOpened(open ? name : undefined),
  });

  const { connected, name, data, delete_url } = connection;
  // Checking the type narrows `data` to its MCP shape. For other connections this is null, and
  // neither editing nor deleting is offered.
  const server = data?.type === "mcp" ? data : null;
  // The permission isn't enough for an org-wide connector, whose `auth_type` must also be
  // "custom". An organization's server with "oauth2" therefore gets no Edit button, even with
  // `can_edit` true.
  const canEdit =
    server?.can_edit && (!isOrgWideConnector(connection) || server.mcp_server.auth_type === "custom");
  // Without a `delete_url` there is no Delete button, whatever `can_delete` says.
  const canDelete = server?.can_delete && Boolean(delete_url);
  const calendarAccountId = getCalendarAccountId(connection);
  const address = connectAddress(connection);
  // Besides supplying the code, a non-null value centers the buttons and tells the connect control
  // that a QR code is shown.
  const qr = connected ? null : getConnectQrInfo(connection);

  const notices = connectionNotices(connection);
  const qrCode = qr && <ConnectQrCode qr={qr} connection={connection} />;
  const accountActions = connectionAccountActions(connection, {
    connectAddress: address,
    // Account actions open this dialog through the same state as the buttons do; it is rendered
    // only when there is a calendar account id.
    onManageCalendars: () => setOpened("calendars"),
    onReconnect: startTracking,
    onDisconnect() {
      // Not awaited, so the dialog around it closes at once. Where no `requestClose` is given, the
      // connection simply stays in view.
      void disconnectUserListing(connection, queryClient);
      requestClose?.();
    },
  });

  const edit = canEdit && <EditButton name={name} onClick={() => setOpened("edit")} />;
  const remove = canDelete && <DeleteButton connection={connection} onClick={() => setOpened("delete")} />;
  // Others don't find what somebody shares with this person.
  const copyLink = !connection.share && <CopyConnectorLinkButton connection={connection} />;
  // The order depends on the state: once connected, the link comes last; before that, connecting
  // comes first and Delete last. Sharing needs a connected connection and a caller that passed
  // `onShare`. A received share gets no connect control, because `ReceivedConnection` in the body
  // handles adding and removing it.
  const actions = connected ? (
    <>
      {onShare && <ShareButton connection={connection} onShare={onShare} />}
      {edit}
      {remove}
      {copyLink}
    </>
  ) : (
    <>
      {!connection.share && (
        <ConnectionConnectControl
          connection={connection}
          href={address}
          showConnectQrCode={qr !== null}
          requestClose={requestClose}
        />
      )}
      {edit}
      {copyLink}
      {remove}
    </>
  );

  // The block with QR code and buttons hides itself when its only child is empty, or it would
  // still take up a gap in the column. CSS checks this on the rendered elements, so it also covers
  // a `ShareButton` that returns nothing, which a condition here couldn't see.
  const body = (
    <div className="flex min-w-0 flex-col gap-4">
      {notices}
      {connection.share ? (
        <ReceivedConnection connection={connection} onNavigateAway={requestClose} />
      ) : (
        <ConnectionAccount connection={connection} />
      )}
      <div className={cn("flex flex-col gap-4 has-[>:only-child:empty]:hidden", qr && "items-center")}>
        {qrCode}
        <div className={cn("flex flex-wrap items-center gap-2", qr && "justify-center")}>
          {accountActions.map((action) => (
            <ConnectionAccountActionButton key={action.kind} action={action} />
          ))}
          {actions}
        </div>
      </div>
    </div>
  );

  // The checks on `server` repeat what `canEdit` and `canDelete` imply, because the types need
  // them to allow `server.mcp_server`.
  return (
    <>
      {children({ body, notices, accountActions, actions, qrCode })}
      {calendarAccountId && (
        <ManageCalendarsDialog accountId={calendarAccountId} {...openState("calendars")} />
      )}
      {server && canEdit && (
        <CustomMcpServerDialog
          mode="edit"
          connection={connection}
          preFilledData={server.mcp_server}
          {...openState("edit")}
        />
      )}
      {server && canDelete && (
        <DeleteMcpServerDialog
          name={name}
          isSharedWithOrg={server.mcp_server.shared_with_org ?? false}
          {...openState("delete")}
          onConfirm={() => {
            // The dialog closes right after the request starts and doesn't wait for it to finish.
            void deleteMcpServer(connection, queryClient);
            setOpened(undefined);
          }}
        />
      )}
    </>
  );
}

interface ShareButtonProps {
  readonly connection: Connection;
  readonly onShare: () => void;
}

function ShareButton({ connection, onShare }: ShareButtonProps) {
  const { user } = useSession();
  // The shareable id can differ from the connection's own, so it replaces `id` in the copy handed
  // on. Without one, no button appears.
  const id = shareableConnectionId(connection, user?.id);
  return id && <ConnectionShareButton connection={{ ...connection, id }} onOpen={onShare} />;
}

function EditButton({ name, onClick }: { readonly name: string; readonly onClick: () => void }) {
  return (
    <Button
      variant="secondary"
      size="sm"
      analyticsId={`connection-dialog-edit-${name}`}
      analyticsCategory="settings"
      onClick={onClick}
    >
      Edit
    </Button>
  );
}

interface DeleteButtonProps {
  readonly connection: Connection;
  readonly onClick: () => void;
}

function DeleteButton({ connection, onClick }: DeleteButtonProps) {
  // Decides only whether the tooltip warns; the button is the same for a server that affects
  // nobody else.
  const reachesEveryone = isOrgWideConnector(connection) || isConnectionSharedWithOrg(connection);
  return (
    <Tooltip content="Delete for everyone" disabled={!reachesEveryone}>
      <Button
        variant="secondary"
        size="sm"
        analyticsId={`connection-dialog-delete-${connection.name}`}
        analyticsCategory="settings"
        className="hover:text-destructive"
        onClick={onClick}
      >
        Delete
      </Button>
    </Tooltip>
  );
}
