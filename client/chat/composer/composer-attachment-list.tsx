/*
 * Draws the row of chips and tiles above the message being written. Skills come from the draft,
 * while attachments come from the attachments context, so removing one goes through the draft and
 * removing the other through the context's operations. Attachments with an annotation view are
 * gathered in a single preview; files, canvas selections and action items get a chip or tile each.
 * Tiles and annotation views share one picture state, which opens the dialog.
 */
import { useState } from "react";
import { AttachmentTile } from "@/client/chat/composer/field/attachments/attachment-tile";
import { CanvasSelectionChip } from "@/client/chat/composer/field/attachments/canvas-selection-chip";
import { UploadingAttachmentTile } from "@/client/chat/composer/field/attachments/uploading-attachment-tile";
import { withoutSelectedAction } from "@/client/chat/composer/field/selected-actions";
import { SelectedSkillChips } from "@/client/chat/composer/field/selected-skill-chips";
import { FocusedActionItemChip } from "@/client/chat/panel/action-items/focused-action-item-chip";
import { AnnotationPreview } from "@/client/chat/panel/annotations/annotation-preview";
import { attachmentKey, type ComposerAttachment, isUploading } from "@/client/core/chat/composer-attachment";
import { useComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import { annotationView, fileView } from "./attachment-views";
import { useChatComposer } from "./chat-composer-context";
import { useDraft } from "./chat-draft";
import { useComposerParts } from "./composer-parts";
import { PictureDialog, type ShownPicture } from "./picture-dialog";

/** What goes with the message being written: skills, files, and passages it refers to. */
export function ComposerAttachmentList() {
  const { draft } = useComposerParts();
  const { attachments, clearAnnotationAttachments } = useComposerAttachments();
  // Selecting only the skills keeps this list from being drawn again with each typed letter, as
  // the text belongs to the same draft state.
  const selectedActions = useDraft(draft, (state) => state.selectedActions);
  const [picture, setPicture] = useState<ShownPicture | null>(null);

  // Null stands for an attachment that has no annotation view. Those are left out here, so the
  // length below counts only what the preview can show.
  const annotations = attachments
    .map((attachment) => annotationView(attachment, setPicture))
    .filter((view) => view !== null);
  // Must stay below the hooks, which React needs to run in the same order on each render. It also
  // spares an empty composer the padding of the row.
  if (attachments.length === 0 && selectedActions.length === 0) return null;
  return (
    <div className="flex flex-wrap items-center gap-2 px-3 pt-3">
      <SelectedSkillChips
        actions={selectedActions}
        onRemove={(action) =>
          draft.update({ selectedActions: withoutSelectedAction(draft.get().selectedActions, action) })
        }
        analyticsCategory="canvas-chat"
      />
      {attachments.map((attachment) => (
        <Attachment key={attachmentKey(attachment)} attachment={attachment} onOpenPicture={setPicture} />
      ))}
      {annotations.length > 0 && (
        <AnnotationPreview annotations={annotations} align="start" onDeleteAll={clearAnnotationAttachments} />
      )}
      <PictureDialog picture={picture} onClose={() => setPicture(null)} />
    </div>
  );
}

interface AttachmentProps {
  readonly attachment: ComposerAttachment;
  readonly onOpenPicture: (picture: ShownPicture) => void;
}

/**
 * Chooses the chip or tile by the attachment's type. A type without one of its own yields null,
 * since the list shows annotations together rather than one by one.
 */
function Attachment({ attachment, onOpenPicture }: AttachmentProps) {
  const { canvasId } = useChatComposer();
  const { deleteAttachment, cancelUpload } = useComposerAttachments();
  const remove = () => deleteAttachment(attachment);
  if (attachment.type === "canvas_annotation") {
    return <CanvasSelectionChip target={attachment.target} onRemove={remove} />;
  }
  if (attachment.type === "action_item") {
    return <FocusedActionItemChip canvasId={canvasId} actionItem={attachment.actionItem} onDelete={remove} />;
  }
  if (attachment.type !== "file") return null;
  // A file still on its way is known by its tempId, so its button cancels the upload instead of
  // deleting an attachment. The check must come before fileView, which is given only files that
  // are no longer uploading.
  if (isUploading(attachment)) {
    const { file, blobUrl, uploadProgress, tempId } = attachment;
    return (
      <UploadingAttachmentTile
        fileName={file.name}
        blobUrl={blobUrl}
        uploadProgress={uploadProgress}
        onCancelUpload={() => cancelUpload(tempId)}
      />
    );
  }
  // Without an address there is nothing to open, so the tile then gets no click handler.
  const { name, address } = fileView(attachment);
  return (
    <AttachmentTile
      fileName={name}
      blobUrl={address}
      onDelete={remove}
      onClick={address ? () => onOpenPicture({ name, address }) : undefined}
    />
  );
}
