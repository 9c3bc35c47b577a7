/*
 * Words the question that precedes the deletion of an MCP server and leaves the deletion itself to
 * the caller through onConfirm. The text depends on whether the server is shared, since a shared
 * one is lost to everyone in the organization.
 */
import type { ReactElement } from "react";
import { AlertDialogTrigger } from "@/client/kit/overlays/alert-dialog";
import { ConfirmDialog } from "@/client/kit/overlays/confirm-dialog";

interface DeleteMcpServerDialogProps {
  readonly name: string;
  readonly isSharedWithOrg: boolean;
  /**
   * Set by the caller while the deletion runs. It disables the confirm button, which keeps a
   * second click from starting another deletion, and changes its label to "Deleting...".
   */
  readonly isDeleting?: boolean;
  readonly onConfirm: () => void;
  /** Opens the question. */
  readonly trigger?: ReactElement;
  /**
   * Handed on to ConfirmDialog together with onOpenChange, for a caller that controls the dialog
   * itself and gives no trigger.
   */
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
}

/** Asks whether an MCP server is to be deleted. */
export function DeleteMcpServerDialog({
  name,
  isSharedWithOrg,
  isDeleting = false,
  onConfirm,
  trigger,
  open,
  onOpenChange,
}: DeleteMcpServerDialogProps) {
  return (
    <ConfirmDialog
      open={open}
      onOpenChange={onOpenChange}
      trigger={
        trigger && (
          <AlertDialogTrigger
            render={trigger}
            analyticsId="delete-mcp-trigger"
            analyticsCategory="settings"
          />
        )
      }
      title={`Delete ${name}?`}
      description={
        <>
          {isSharedWithOrg
            ? "This will delete the MCP server and disconnect everyone in the organization who's using it. Anyone can re-add it later."
            : "This will delete the MCP server and disconnect you from it. You can re-add it later."}
          <span className="mt-1.5 block">
            Use this to get access to new scopes or clear up any bad connection state.
          </span>
        </>
      }
      confirmLabel={isDeleting ? "Deleting..." : "Delete"}
      variant="destructive"
      isConfirmDisabled={isDeleting}
      analyticsId="delete-mcp-confirm"
      analyticsCategory="settings"
      onConfirm={onConfirm}
    />
  );
}
