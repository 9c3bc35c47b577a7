/*
 * Shows an upload in progress, with a ring for its percentage and a button to cancel it. A picture
 * appears dimmed in a frame under the ring; other files get a row with the ring in place of the
 * icon.
 */
import { ProgressRing } from "@/client/kit/feedback/progress-ring";
import { CornerRemoveButton, FileRow, PictureFrame, RowRemoveButton } from "./attachment-tile";

interface UploadingAttachmentTileProps {
  readonly fileName: string;
  /** A local address of the bytes, for pictures only. */
  readonly blobUrl?: string | null | undefined;
  /** In percents. */
  readonly uploadProgress?: number;
  readonly onCancelUpload: () => void;
}

/** A file on its way to the service. */
export function UploadingAttachmentTile({
  fileName,
  blobUrl,
  uploadProgress = 0,
  onCancelUpload,
}: UploadingAttachmentTileProps) {
  // Spread into whichever button is drawn, so both layouts cancel alike and share one analytics
  // id.
  const cancel = { label: "Cancel upload", analyticsId: "cancel-upload", onClick: onCancelUpload };
  const label = `Uploading ${fileName}`;
  // An empty address counts as none, so the row also stands in for a picture without one.
  if (!blobUrl) {
    return (
      <FileRow
        icon={<ProgressRing progress={uploadProgress} aria-label={label} />}
        fileName={fileName}
        end={<RowRemoveButton {...cancel} />}
      />
    );
  }
  return (
    <PictureFrame corner={<CornerRemoveButton {...cancel} />}>
      <img src={blobUrl} alt={fileName} className="size-full rounded-md object-contain opacity-50" />
      <ProgressRing
        progress={uploadProgress}
        size={20}
        color="white"
        backgroundColor="rgb(255 255 255 / 0.4)"
        aria-label={label}
        className="absolute inset-0 m-auto"
      />
    </PictureFrame>
  );
}
