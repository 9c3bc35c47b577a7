/*
 * Fills the height its flex parent leaves with a file's preview, keyed by the file's id so that
 * another file starts without the last one's state.
 */
import type { FileRecord } from "@/api/types";
import { FilePreview } from "@/client/previews/files/file-preview";

interface AttachmentFileViewProps {
  readonly file: FileRecord;
  readonly label: string;
}

/** Shows an attached file across the whole panel. */
export function AttachmentFileView({ file, label }: AttachmentFileViewProps) {
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <FilePreview key={file.id} file={file} label={label} />
    </div>
  );
}
