import type { ReactElement } from "react";
import {
  AlertDialog,
  AlertDialogAction,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
  AlertDialogTrigger,
} from "@/client/kit/overlays/alert-dialog";

interface DeleteMcpServerDialogProps {
  readonly name: string;
  readonly isSharedWithOrg: boolean;
  readonly isDeleting?: boolean;
  readonly onConfirm: () => void;
  /** Opens the question. */
  readonly trigger?: ReactElement;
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
    <AlertDialog open={open} onOpenChange={(next) => onOpenChange?.(next)}>
      {trigger && (
        <AlertDialogTrigger render={trigger} analyticsId="delete-mcp-trigger" analyticsCategory="settings" />
      )}
      <AlertDialogContent>
        <AlertDialogHeader>
          <AlertDialogTitle className="wrap-anywhere">Delete {name}?</AlertDialogTitle>
          <AlertDialogDescription>
            {isSharedWithOrg
              ? "This will delete the MCP server and disconnect everyone in the organization who's using it. Anyone can re-add it later."
              : "This will delete the MCP server and disconnect you from it. You can re-add it later."}
          </AlertDialogDescription>
          <p className="text-secondary-foreground text-sm">
            Use this to get access to new scopes or clear up any bad connection state.
          </p>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel>Cancel</AlertDialogCancel>
          <AlertDialogAction
            variant="destructive"
            disabled={isDeleting}
            onClick={onConfirm}
            analyticsId="delete-mcp-confirm"
            analyticsCategory="settings"
          >
            {isDeleting ? "Deleting..." : "Delete"}
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
