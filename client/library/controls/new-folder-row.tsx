/*
 * Swaps a button for a small form in the same place and creates a folder from the typed name. The
 * parent owns `isNaming`, while the text and the memory of an earlier naming live here and outlast
 * the swap. A submit runs the mutation; on success the folder enters the caches, the parent learns
 * its id, and the form closes. On failure a toast appears and the form stays open with its text.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { takeLostFocus } from "@/client/core/ui/take-lost-focus";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";
import { preventDialogCloseOnEscClass } from "@/client/kit/overlays/dialog";
import { syncFolderCaches } from "@/client/library/folders/model/sync-folder-list";
import { MAX_NAME_LENGTH } from "@/shared/name-length";

interface NewFolderRowProps {
  /**
   * Held by the parent, so the form opens only once the parent has passed back true after
   * `onNamingChange`.
   */
  readonly isNaming: boolean;
  readonly onNamingChange: (isNaming: boolean) => void;
  /**
   * Called with the id from the service's answer, before `onNamingChange(false)`.
   */
  readonly onCreated: (folderId: string) => void;
  /** Of the dialog, such as "move-dialog". */
  readonly analyticsIdSuffix: string;
  readonly analyticsCategory: string;
}

/** Makes a folder for everybody in the organisation, at the foot of the folders to choose from. */
export function NewFolderRow({
  isNaming,
  onNamingChange,
  onCreated,
  analyticsIdSuffix,
  analyticsCategory,
}: NewFolderRowProps) {
  const queryClient = useQueryClient();
  // Set by the first click and never reset. On the first render the button must not take the
  // focus; after a naming it is mounted anew, and then it should.
  const [wasNaming, setWasNaming] = useState(false);
  // Kept as typed and trimmed only when checked and sent: " Plans " is sent as "Plans", and spaces
  // alone can't be submitted.
  const [name, setName] = useState("");
  const create = useApiMutation("post", "/folders", {
    onSuccess: ({ data }) => {
      // Runs before `onCreated`, so that a parent that selects the new id at once can find the
      // folder in the cached list.
      syncFolderCaches(queryClient, null, data, { insertPosition: "end" });
      onCreated(data.id);
      stopNaming();
    },
    // Doesn't end the naming, so the name is still there for another try.
    onError: (error) => showErrorToast(error),
  });
  // Shared by success, Escape and the cancel button. The text has to be cleared by hand: this
  // component stays mounted when the form goes, so the old name would otherwise return at the next
  // opening.
  const stopNaming = () => {
    setName("");
    onNamingChange(false);
  };

  if (!isNaming) {
    return (
      <Button
        variant="ghost"
        size="sm"
        // The focus comes back from the field.
        ref={wasNaming ? takeLostFocus : undefined}
        analyticsId={`new-folder-in-${analyticsIdSuffix}`}
        analyticsCategory={analyticsCategory}
        onClick={() => {
          // Has to be noted here, since the parent may only answer `onNamingChange` by changing
          // the prop.
          setWasNaming(true);
          onNamingChange(true);
        }}
        className="w-full justify-start px-2 font-normal focus-visible:-outline-offset-2"
      >
        <Icon name="IconPlusSmall" />
        New folder
      </Button>
    );
  }
  return (
    <form
      className="flex h-8 items-center gap-1 pl-2"
      onSubmit={(event) => {
        // Otherwise the browser would submit the form itself and load the page anew.
        event.preventDefault();
        // The same condition disables the submit button; here it keeps a second submit from
        // creating the folder twice while the first is under way.
        if (!name.trim() || create.isPending) return;
        // The grant to the organisation is what makes the folder common to all its members, with
        // the right to edit. No parent folder is named.
        create.mutate({
          body: {
            name: name.trim(),
            permissions: [{ grantee_type: "organization", permission_level: "editor" }],
          },
        });
      }}
    >
      <Icon name="IconFolder2" className="shrink-0 text-icon-stroke" />
      <Input
        autoFocus
        aria-label="Folder name"
        placeholder="Folder name..."
        value={name}
        maxLength={MAX_NAME_LENGTH}
        autoComplete="off"
        analyticsId={`new-folder-name-in-${analyticsIdSuffix}`}
        analyticsCategory={analyticsCategory}
        onChange={(event) => setName(event.target.value)}
        onKeyDown={(event) => {
          // Leaves only the naming. The class on this field goes with it, as the dialog around
          // would otherwise take the same key as its own.
          if (event.key === "Escape") stopNaming();
        }}
        className={cn("h-7 min-w-0 flex-1", preventDialogCloseOnEscClass)}
      />
      <IconButton
        type="submit"
        label="Create folder"
        size="iconXs"
        disabled={!name.trim() || create.isPending}
        analyticsId={`confirm-new-folder-in-${analyticsIdSuffix}`}
        analyticsCategory={analyticsCategory}
      >
        <Icon
          name={create.isPending ? "IconLoader" : "IconCheckmark2"}
          className={cn(create.isPending && "animate-spin")}
        />
      </IconButton>
      <IconButton
        label="Cancel new folder"
        size="iconXs"
        analyticsId={`cancel-new-folder-in-${analyticsIdSuffix}`}
        analyticsCategory={analyticsCategory}
        onClick={stopNaming}
      >
        <Icon name="IconCrossLarge" size={12} />
      </IconButton>
    </form>
  );
}
