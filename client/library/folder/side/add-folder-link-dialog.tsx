/*
 * Asks for a URL and an optional title and adds them to the folder as a link. The parent owns the
 * open state; the two texts live here, outside the dialog's content, so closing leaves them alone
 * as long as this component stays mounted. Submitting goes through the mutation of
 * useAddFolderResource, and its success closes the dialog and empties the fields.
 */
import { type FormEvent, useState } from "react";
import type { Folder } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { useAddFolderResource } from "./use-add-folder-resource";

/**
 * Start of the element ids that tie labels to inputs, and of the analytics ids. It is fixed, so
 * two of these dialogs open at the same time would share ids.
 */
const ID = "folder-sidebar-resource-link";
const ANALYTICS_CATEGORY = "folder-sidebar";

interface AddFolderLinkDialogProps {
  readonly title: string;
  /** For screen readers. */
  readonly description: string;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly folder: Folder;
}

/** What was typed is still there at the next opening, until it is added. */
export function AddFolderLinkDialog({
  title,
  description,
  open,
  onOpenChange,
  folder,
}: AddFolderLinkDialogProps) {
  const [url, setUrl] = useState("");
  const [name, setName] = useState("");
  const { mutate, isPending } = useAddFolderResource(folder.id);
  // Runs for the button and for Enter in a field. Enter doesn't submit a form whose submit button
  // is disabled, so a URL of blanks or a running request stops both ways.
  const add = (event: FormEvent) => {
    // Otherwise the browser would submit the form itself and load the page anew.
    event.preventDefault();
    // Handed over with this one call and run only if the request succeeds: after a failure the
    // dialog stays open with both texts, ready for another try.
    const onSuccess = () => {
      onOpenChange(false);
      setUrl("");
      setName("");
    };
    // Nothing here asks for a name; a resource without one is listed by the label of its kind.
    mutate({ type: "url", url, name }, { onSuccess });
  };
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-md">
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription className="sr-only">{description}</DialogDescription>
        </DialogHeader>
        <form onSubmit={add} className="flex flex-col gap-4">
          <div className="flex flex-col gap-2">
            <Label htmlFor={`${ID}-input`}>URL</Label>
            <Input
              id={`${ID}-input`}
              placeholder="https://example.com"
              autoComplete="off"
              spellCheck={false}
              value={url}
              onChange={({ currentTarget }) => setUrl(currentTarget.value)}
              analyticsId={`${ID}-input`}
              analyticsCategory={ANALYTICS_CATEGORY}
            />
          </div>
          <div className="flex flex-col gap-2">
            <Label htmlFor={`${ID}-title-input`}>Title</Label>
            <Input
              id={`${ID}-title-input`}
              placeholder="My link"
              autoComplete="off"
              maxLength={MAX_NAME_LENGTH}
              value={name}
              onChange={({ currentTarget }) => setName(currentTarget.value)}
              analyticsId={`${ID}-title-input`}
              analyticsCategory={ANALYTICS_CATEGORY}
            />
          </div>
          <DialogFooter>
            <Button
              type="button"
              variant="outline"
              size="sm"
              analyticsId={`${ID}-cancel`}
              analyticsCategory={ANALYTICS_CATEGORY}
              onClick={() => onOpenChange(false)}
            >
              Cancel
            </Button>
            <Button
              type="submit"
              size="sm"
              disabled={url.trim() === "" || isPending}
              analyticsId={`${ID}-add`}
              analyticsCategory={ANALYTICS_CATEGORY}
            >
              Add link
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  );
}
