/*
 * Shows the folder's icon, title and description and lets editors change the two texts in place.
 * The header runs the folder query by itself, with the same options as the page, so both read one
 * cache entry. Each text field pairs useUpdateFolder with useSavedText: the latter holds the
 * draft, decides when to save and hands the trimmed text to the field's save callback. The fields
 * stay mounted while the folder is refetched, so a draft outlives a new answer.
 */
import { useQuery } from "@tanstack/react-query";
import type { Folder } from "@/api/types";
import { folderQueryOptions } from "@/client/core/queries/folders";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Input } from "@/client/kit/forms/input";
import { Textarea } from "@/client/kit/forms/textarea";
import { useUpdateFolder } from "@/client/library/folder/use-update-folder";
import { useFolderShareSummary } from "@/client/library/folders/sharing/use-folder-share-summary";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { MAX_DESCRIPTION_LENGTH } from "@/shared/text-length";
import { FolderIconPicker } from "./folder-icon-picker";
import { useSavedText } from "./use-saved-text";

/** What a folder is called and what it is for. Whoever may edit the folder changes it in place. */
export function FolderHeader({ folderId }: { readonly folderId: string }) {
  const { data, isPending } = useQuery(folderQueryOptions(folderId));
  const folder = data?.data;
  const { canEdit } = useFolderShareSummary(folder);
  // Pending means no answer yet; a later refetch in the background keeps the old data and doesn't
  // bring the spinner back.
  if (isPending) {
    return (
      <div className="flex flex-1 items-center justify-center transition-opacity delay-300 starting:opacity-0">
        <Spinner size="md" />
      </div>
    );
  }
  // Reached when the query failed before it ever had data; the header then stays empty.
  if (!folder) return null;
  return (
    <header className="flex shrink-0 flex-col px-4.5 pt-7 pb-5">
      <FolderIconPicker folder={folder} canEdit={canEdit} />
      <FolderTitleInput folder={folder} canEdit={canEdit} />
      <FolderDescriptionInput folder={folder} canEdit={canEdit} />
    </header>
  );
}

interface FolderFieldProps {
  readonly folder: Folder;
  readonly canEdit: boolean;
}

function FolderTitleInput({ folder, canEdit }: FolderFieldProps) {
  const update = useUpdateFolder(folder);
  const text = useSavedText({
    stored: folder.name,
    // With "Plans" stored, typing " Plans 2 " sends update({ name: "Plans 2" }), while "Plans "
    // trims to what is stored and sends nothing.
    save: (name) => update({ name }),
    canEdit,
    savesOnEnter: true,
  });
  return (
    <h1 className="mt-2 flex">
      <Input
        {...text}
        variant="unstyled"
        size="fitContent"
        placeholder="Untitled folder"
        aria-label="Folder title"
        maxLength={MAX_NAME_LENGTH}
        autoComplete="off"
        analyticsId="folder-title"
        analyticsCategory="folders"
        className="posthog-sensitive min-w-0 flex-1 text-ellipsis font-semibold text-[24px] leading-8 tracking-tight"
      />
    </h1>
  );
}

function FolderDescriptionInput({ folder, canEdit }: FolderFieldProps) {
  const update = useUpdateFolder(folder);
  // A missing description becomes an empty text, for the hook compares and trims strings.
  const stored = folder.description ?? "";
  // Enter has to make a new line here, so savesOnEnter is left out; leaving the field, Ctrl+S or
  // Cmd+S saves.
  const text = useSavedText({ stored, save: (description) => update({ description }), canEdit });
  // Stands after the hooks, as canEdit can change between renders. Readers get plain text with its
  // line breaks kept, or nothing, instead of an empty field with its placeholder.
  if (!canEdit) {
    return stored ? <p className="wrap-anywhere mt-1 whitespace-pre-wrap text-base">{stored}</p> : null;
  }
  return (
    <Textarea
      {...text}
      rows={1}
      variant="unstyled"
      placeholder="Add a description..."
      aria-label="Folder description"
      maxLength={MAX_DESCRIPTION_LENGTH}
      analyticsId="folder-description"
      analyticsCategory="folders"
      className="posthog-sensitive mt-1 rounded-none border-0 p-0 text-base text-secondary-foreground md:text-base"
    />
  );
}
