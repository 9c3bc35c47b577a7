/*
 * Creates or renames a saved view through one form, depending on which key its subject has.
 * Submitting trims and checks the name, sends the matching request and writes the returned view
 * into the query cache. Then the dialog closes and the caller gets the view. A failed request
 * shows a toast and leaves the form open with what was typed.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type FormEvent, useState } from "react";
import type { CanvasListQuery, SavedCanvasListView } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { DialogFooter } from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { refreshSavedCanvasListViews } from "./saved-views";

const FIELD_ID = "saved-canvas-list-view-name";
const CATEGORY = "saved-canvas-list-view-dialog";

interface SavedViewFormProps {
  /** A new view keeps this query, an old one gets another name. */
  readonly subject: { readonly query: CanvasListQuery } | { readonly savedView: SavedCanvasListView };
  /**
   * Called after onClose, with the view as the server returned it.
   */
  readonly onSaved?: (view: SavedCanvasListView) => void;
  readonly onClose: () => void;
}

/** Asks for the name of a view, inside a dialog. */
export function SavedViewForm({ subject, onSaved, onClose }: SavedViewFormProps) {
  const queryClient = useQueryClient();
  // Undefined means that a new view is being made. This decides the first name, the pin checkbox,
  // the button's text and the toast.
  const savedView = "savedView" in subject ? subject.savedView : undefined;
  const [name, setName] = useState(savedView?.name ?? "");
  // Sent when creating only; the checkbox is not drawn for a rename.
  const [isPinned, setIsPinned] = useState(false);
  const create = useApiMutation("post", "/users/me/saved-canvas-list-views");
  const rename = useApiMutation("patch", "/users/me/saved-canvas-list-views/{saved_canvas_list_view_id}");
  const isSaving = create.isPending || rename.isPending;
  const newName = name.trim();
  // Judged after trimming, so a name of three spaces has length 0 and is refused. The input's
  // maxLength restrains typing but does not check a name that was filled in from the start.
  const isValid = newName.length > 0 && newName.length <= MAX_NAME_LENGTH;

  // Reads the trimmed name, not the raw field. A rename sends nothing but the name, so the query
  // of the view is not part of the request.
  const send = () =>
    "query" in subject
      ? create.mutateAsync({ body: { name: newName, query: subject.query, pin_to_sidebar: isPinned } })
      : rename.mutateAsync({
          params: { path: { saved_canvas_list_view_id: subject.savedView.id } },
          body: { name: newName },
        });
  // Without preventDefault the browser would submit the form itself and reload the page.
  const save = async (event: FormEvent) => {
    event.preventDefault();
    // Repeats the conditions that disable the submit button, so that no request starts with a bad
    // name or while another is running.
    if (!isValid || isSaving) return;
    try {
      const { data: view } = await send();
      // Comes before onSaved, because a caller may open the view there. The view's own query then
      // finds it in the cache already.
      refreshSavedCanvasListViews(queryClient, view.id, view);
      showSuccessToast(savedView ? "View renamed" : "View saved");
      onClose();
      onSaved?.(view);
    } catch (error) {
      showErrorToast(error);
    }
  };

  return (
    <form onSubmit={save} className="flex flex-col gap-4">
      <div className="flex flex-col gap-2">
        <Label htmlFor={FIELD_ID}>Name</Label>
        <Input
          id={FIELD_ID}
          value={name}
          maxLength={MAX_NAME_LENGTH}
          autoComplete="off"
          analyticsId={`${FIELD_ID}-input`}
          analyticsCategory={CATEGORY}
          onFocus={(event) => event.currentTarget.select()}
          onChange={(event) => setName(event.target.value)}
        />
      </div>
      {!savedView && (
        <Label className="w-fit font-normal">
          <Checkbox
            checked={isPinned}
            onCheckedChange={setIsPinned}
            analyticsId="saved-canvas-list-view-pin-on-create"
            analyticsCategory={CATEGORY}
          />
          Pin to sidebar
        </Label>
      )}
      <DialogFooter>
        <Button
          variant="outline"
          size="sm"
          analyticsId="saved-canvas-list-view-dialog-cancel"
          analyticsCategory={CATEGORY}
          onClick={onClose}
        >
          Cancel
        </Button>
        <Button
          type="submit"
          size="sm"
          disabled={!isValid || isSaving}
          analyticsId={`saved-canvas-list-view-${savedView ? "rename" : "create"}-submit`}
          analyticsCategory={CATEGORY}
        >
          {savedView ? "Rename" : "Save"}
        </Button>
      </DialogFooter>
    </form>
  );
}
