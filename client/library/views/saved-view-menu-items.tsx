/*
 * Lists the actions for one saved view, as entries that fit either a dropdown or a context menu.
 * Pinning and updating act at once through their hooks, while renaming opens a dialog and deleting
 * asks first. The component draws no menu around itself; the caller supplies that and says by type
 * which one it is.
 */
import type { CanvasListQuery, SavedCanvasListView } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import { ItemMenuItem, type ItemMenuType } from "@/client/library/item-menu/item-menu-item";
import { usePinnedItem } from "@/client/library/pins/use-pinned-item";
import { SavedViewForm } from "./saved-view-form";
import { useDeleteSavedView } from "./use-delete-saved-view";
import { useUpdateSavedView } from "./use-update-saved-view";

const CATEGORY = "saved-canvas-list-view";

export interface SavedViewMenuItemsProps {
  readonly savedView: SavedCanvasListView;
  /**
   * Handed on to each entry and has to match the menu around them.
   */
  readonly type: ItemMenuType;
  /** What the list shows now, where it differs from the view, which is open. */
  readonly changedQuery?: CanvasListQuery | undefined;
}

/** What can be done with a saved view. */
export function SavedViewMenuItems({ savedView, type, changedQuery }: SavedViewMenuItemsProps) {
  const { showDialog, closeDialog } = useGlobalDialog();
  const { isPinned, isPending, handleTogglePin } = usePinnedItem({
    itemType: "saved_canvas_list_view",
    itemId: savedView.id,
  });
  const { update, isPending: isUpdating } = useUpdateSavedView();
  // Calling this opens the question; the request is sent once the user confirms.
  const askToDelete = useDeleteSavedView(savedView);
  // A subject with savedView puts the form into renaming, with the present name filled in and no
  // pin checkbox.
  const askForName = () =>
    showDialog(<SavedViewForm subject={{ savedView }} onClose={closeDialog} />, {
      title: "Rename view",
      description: "",
    });
  // Spread into the entries below, so that they agree on menu type and analytics category.
  const entry = { type, analyticsCategory: CATEGORY };

  // Without changedQuery there is nothing to store, so the entry for updating is left out. Where
  // it is present, that query replaces the one the view holds.
  return (
    <>
      {changedQuery && (
        <ItemMenuItem
          {...entry}
          disabled={isUpdating}
          analyticsId="update-saved-canvas-list-view"
          onClick={() => update(savedView.id, changedQuery)}
        >
          <Icon name="IconArrowRotateRightLeft" />
          Update view
        </ItemMenuItem>
      )}
      <ItemMenuItem {...entry} analyticsId="rename-saved-canvas-list-view" onClick={askForName}>
        <Icon name="IconPencil" />
        Rename
      </ItemMenuItem>
      <ItemMenuItem
        {...entry}
        disabled={isPending}
        analyticsId={`${isPinned ? "unpin" : "pin"}-saved-canvas-list-view`}
        onClick={handleTogglePin}
      >
        <Icon name="IconPin" filled={isPinned} />
        {isPinned ? "Unpin" : "Pin"}
      </ItemMenuItem>
      <ItemMenuItem
        {...entry}
        variant="danger"
        analyticsId="delete-saved-canvas-list-view"
        onClick={askToDelete}
      >
        <Icon name="IconTrashCan" />
        Delete
      </ItemMenuItem>
    </>
  );
}
