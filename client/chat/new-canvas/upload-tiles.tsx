/*
 * Draws a tile for each upload, with progress while it runs and with delete afterwards, and a
 * dialog for the picture that was clicked. The list belongs to the caller and is changed through
 * `onChange`.
 */
import { useState } from "react";
import { AttachmentTile } from "@/client/chat/composer/field/attachments/attachment-tile";
import { UploadingAttachmentTile } from "@/client/chat/composer/field/attachments/uploading-attachment-tile";
import { PictureDialog, type ShownPicture } from "@/client/chat/composer/picture-dialog";
import { type ChangeUploads, type NewCanvasUpload, releaseUpload } from "./new-canvas-upload";

interface UploadTilesProps {
  readonly uploads: readonly NewCanvasUpload[];
  readonly onChange: ChangeUploads;
}

/** The files of a first message, on their way and stored. */
export function UploadTiles({ uploads, onChange }: UploadTilesProps) {
  const [picture, setPicture] = useState<ShownPicture | null>(null);
  const remove = (upload: NewCanvasUpload) => {
    releaseUpload(upload);
    // Filters the latest list and not the one drawn, so that progress made by other uploads
    // meanwhile isn't lost.
    onChange((current) => current.filter(({ tempId }) => tempId !== upload.tempId));
  };
  return (
    <>
      {uploads.map((upload) => {
        const { file, blobUrl, tempId } = upload;
        // Cancelling only aborts. The upload then fails, and its own error handling revokes the
        // address and removes the entry.
        if (upload.isUploading) {
          return (
            <UploadingAttachmentTile
              key={tempId}
              fileName={file.name}
              blobUrl={blobUrl}
              uploadProgress={upload.uploadProgress}
              onCancelUpload={() => upload.abortController?.abort()}
            />
          );
        }
        // Only pictures have a `blobUrl`; other files get no click handler.
        const open = blobUrl ? () => setPicture({ name: file.name, address: blobUrl }) : undefined;
        return (
          <AttachmentTile
            key={tempId}
            fileName={file.name}
            blobUrl={blobUrl}
            onDelete={() => remove(upload)}
            onClick={open}
          />
        );
      })}
      <PictureDialog picture={picture} onClose={() => setPicture(null)} />
    </>
  );
}
