/*
 * Shows a folder's icon and, for editors, opens a popover to pick an icon or emoji, upload an
 * image or go back to the default. Each choice becomes a FolderUpdate that passes through save,
 * which sends it, reports success and logs a failure. The failure is then thrown on, because the
 * two callers differ: a picked icon closes the popover first and shows a toast on failure, an
 * upload closes it only after success.
 */
import { useState } from "react";
import type { Folder, FolderUpdate } from "@/api/types";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { ImageUploader } from "@/client/kit/files/image-uploader";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { IconEmojiPicker } from "@/client/kit/pickers/icon-emoji-picker";
import { useUpdateFolder } from "@/client/library/folder/use-update-folder";
import { FolderIcon } from "@/client/library/icons/folder-icon";

interface Texts {
  readonly success: string;
  readonly failure: string;
}

const UPDATED = "Folder icon updated successfully";
/**
 * Success reads the same for a picked and an uploaded icon. The failure texts go to the log only,
 * as save throws on the error itself and not the text.
 */
const TEXTS = {
  update: { success: UPDATED, failure: "Failed to update folder icon" },
  upload: { success: UPDATED, failure: "Failed to upload folder icon" },
  removal: { success: "Folder icon removed", failure: "Failed to remove folder icon" },
} satisfies Record<string, Texts>;

interface FolderIconPickerProps {
  readonly folder: Folder;
  readonly canEdit: boolean;
}

/** What stands for the folder everywhere. */
export function FolderIconPicker({ folder, canEdit }: FolderIconPickerProps) {
  const [isOpen, setIsOpen] = useState(false);
  const update = useUpdateFolder(folder);
  const { icon, icon_url } = folder;
  const face = <FolderIcon icon={icon} iconUrl={icon_url} className="size-8 text-2xl" />;
  // Readers get the bare icon with no trigger. The return comes after the hooks so that their
  // order holds if canEdit changes.
  if (!canEdit) return <span className="text-icon-stroke">{face}</span>;

  const save = async (change: FolderUpdate, { success, failure }: Texts) => {
    try {
      await update(change);
      showSuccessToast(success);
    } catch (error) {
      appBridge.logger.error(failure, { error });
      // Without this rethrow chooseImage would go on to close the popover after a failed save.
      throw error;
    }
  };
  const choose = (chosen: string | null) => {
    setIsOpen(false);
    // Both fields are sent with each change, so an icon replaces an uploaded image and an image
    // replaces an icon; null in both brings back the default.
    const change = { icon: chosen, icon_file_id: null };
    // The picker's callback isn't async, so a rejected save has to be caught here.
    save(change, chosen ? TEXTS.update : TEXTS.removal).catch((error) => showErrorToast(error));
  };
  // The uploader tells of a failure, and stays for another try.
  const chooseImage = async (fileId: string) => {
    await save({ icon: null, icon_file_id: fileId }, TEXTS.upload);
    setIsOpen(false);
  };

  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        variant="ghost"
        size="icon"
        aria-label="Change folder icon"
        analyticsId="edit-folder-icon"
        analyticsCategory="folders"
        // The icon itself stands on the page's margin.
        className="-ml-1 text-icon-stroke"
      >
        {face}
      </PopoverTrigger>
      <PopoverContent align="start" className="w-auto p-0">
        <IconEmojiPicker
          value={icon ?? null}
          imageSelected={Boolean(icon_url)}
          onValueChange={choose}
          onValueClear={icon || icon_url ? () => choose(null) : undefined}
          clearLabel="Use default icon"
          clearDisabled={false}
          imageTabContent={
            <ImageUploader
              imageUrl={icon_url}
              onUpload={chooseImage}
              analyticsIdPrefix="folder-icon-image"
              analyticsCategory="folders"
              altText="Uploaded folder icon"
              showRequirements
              dropzone
              className="h-40"
            />
          }
        />
      </PopoverContent>
    </Popover>
  );
}
