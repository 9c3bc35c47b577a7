import { type ReactNode, useState } from "react";
import type { Canvas } from "@/api/types";
import type { BulkAction } from "@/client/kit/table/bulk-action-bar";
import { BulkMoveToFolderDialog } from "./bulk-move-to-folder-dialog";
import { BulkShareCanvasDialog } from "./bulk-share-canvas-dialog";
import { useDeleteCanvases } from "./use-delete-canvases";
import { useRemoveFromFolder } from "./use-move-canvases";
import { useToggleAutomations } from "./use-toggle-automations";

interface CanvasBulkActionOptions {
  /** The folder whose page shows the table. */
  readonly folderId?: string;
  readonly canEditFolder?: boolean;
  readonly includeMoveToFolder?: boolean;
  /** Offers to activate automations and to turn them off. */
  readonly includeAgentToggle?: boolean;
}

interface CanvasBulkActions {
  readonly bulkActions: readonly BulkAction<Canvas>[];
  /** Only the deletion, for tables with a menu of further actions. */
  readonly secondaryBulkActions: readonly BulkAction<Canvas>[];
  /** Both are drawn by the table's page. */
  readonly moveToFolderDialog: ReactNode;
  readonly shareDialog: ReactNode;
}

/** What can be done with all selected canvases of a table at once. */
export function useCanvasBulkActions({
  folderId,
  canEditFolder = true,
  includeMoveToFolder = true,
  includeAgentToggle = false,
}: CanvasBulkActionOptions = {}): CanvasBulkActions {
  const moveDialog = useSelectionDialog();
  const shareDialog = useSelectionDialog();
  const toggleAutomations = useToggleAutomations();
  const removeFromFolder = useRemoveFromFolder();
  const deleteCanvases = useDeleteCanvases();

  const deletion: BulkAction<Canvas> = {
    label: "Delete",
    tooltipLabel: "Delete selected canvases",
    variant: "destructiveSubtle",
    onClick: (selected) => void deleteCanvases(selected),
  };
  const bulkActions: BulkAction<Canvas>[] = [];
  if (includeAgentToggle) {
    bulkActions.push(
      {
        label: "Activate",
        tooltipLabel: "Activate selected automations",
        variant: "outline",
        onClick: (selected) => void toggleAutomations(selected, true),
      },
      {
        label: "Turn off",
        tooltipLabel: "Turn off selected automations",
        variant: "outline",
        onClick: (selected) => void toggleAutomations(selected, false),
      },
    );
  }
  bulkActions.push({ label: "Share", variant: "outline", onClick: shareDialog.open });
  if (includeMoveToFolder) {
    bulkActions.push({ label: "Move to folder", variant: "outline", onClick: moveDialog.open });
  }
  if (folderId && canEditFolder) {
    bulkActions.push({
      label: "Remove from folder",
      variant: "ghost",
      icon: "IconFolder2",
      onClick: (selected) => void removeFromFolder(selected),
    });
  }
  bulkActions.push(deletion);

  return {
    bulkActions,
    secondaryBulkActions: [deletion],
    moveToFolderDialog: <BulkMoveToFolderDialog {...moveDialog.props} />,
    shareDialog: <BulkShareCanvasDialog {...shareDialog.props} />,
  };
}

/** A dialog about the rows that were selected when it opened. It keeps them after closing, for as long as it fades. */
function useSelectionDialog() {
  const [rows, setRows] = useState<readonly Canvas[]>([]);
  const [open, onOpenChange] = useState(false);
  return {
    open(selected: readonly Canvas[]) {
      setRows(selected);
      onOpenChange(true);
    },
    props: { rows, open, onOpenChange },
  };
}
