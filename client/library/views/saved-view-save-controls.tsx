/*
 * Decides whether saving is worth offering, and draws the buttons for it. The decision compares
 * the current query with the open saved view or, if there is none, with the built-in view. The
 * buttons either update the open view in place or ask for a name and create a new one.
 */
import type { CanvasListQuery } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { useGlobalDialog } from "@/client/kit/overlays/global-dialog";
import { isSameCanvasListQuery } from "@/client/library/canvases/search/canvas-list-search";
import { useCanvasListSearch } from "@/client/library/canvases/search/use-canvas-list-search";
import { SavedViewForm } from "./saved-view-form";
import { savedViewToSearch } from "./saved-view-search";
import type { CanvasListView } from "./use-canvas-list-view";
import { useUpdateSavedView } from "./use-update-saved-view";

/** Whether the list shows something that no view holds yet. */
export function shouldOfferSaveView(
  { saved, isSavedLoading, isDirty, builtIn, currentQuery }: CanvasListView,
  currentUserId: string | undefined,
): boolean {
  // While a saved view loads, saved is still undefined. Without this line the list would be
  // compared with a built-in view, and the offer could appear for a moment.
  if (isSavedLoading) return false;
  if (saved) return isDirty;
  // Under "my" the user's own creator_id is part of the built-in view and no reason to save. Under
  // "all" the starting point is an empty query.
  const builtInQuery: CanvasListQuery = builtIn === "my" ? { creator_id: currentUserId } : {};
  return !isSameCanvasListQuery(currentQuery, builtInQuery);
}

/** Keeps what the list shows: in the view that is open, or as a new one. */
export function SavedViewSaveControls({ view }: { readonly view: CanvasListView }) {
  const { replaceSearch } = useCanvasListSearch();
  const { showDialog, closeDialog } = useGlobalDialog();
  const { update, isPending } = useUpdateSavedView();
  const { saved, currentQuery } = view;
  // The query is fixed when the button is clicked, as the form receives it at that moment. Once
  // saved, the search is replaced by that of the new view, which thereby becomes the open one.
  const askForName = () =>
    showDialog(
      <SavedViewForm
        subject={{ query: currentQuery }}
        onSaved={(created) => replaceSearch(savedViewToSearch(created))}
        onClose={closeDialog}
      />,
      { title: "Save current view", description: "" },
    );
  const look = { variant: "ghost", size: "compact", analyticsCategory: "canvases" } as const;

  if (!saved) {
    return (
      <Button {...look} analyticsId="saved-canvas-list-view-save-ad-hoc" onClick={askForName}>
        Save
      </Button>
    );
  }
  // With a saved view open there are two ways: overwrite its query, or leave it alone and store
  // the current one under a new name.
  return (
    <>
      <Button
        {...look}
        disabled={isPending}
        analyticsId="saved-canvas-list-view-update-filters"
        onClick={() => update(saved.id, currentQuery)}
      >
        Update
      </Button>
      <Button {...look} analyticsId="saved-canvas-list-view-save-as-new" onClick={askForName}>
        Save as new
      </Button>
    </>
  );
}
