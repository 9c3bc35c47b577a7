import type { FileRecord } from "@/api/types";
import { useNearViewport } from "@/client/core/ui/use-near-viewport";
import { FilePreview } from "./file-preview";
import { FileTypeMark } from "./small-previews";

interface FilePreviewThumbnailProps {
  readonly file: FileRecord;
}

/** A small look at a stored file that fills its box. Nothing is loaded before it comes near what people see. */
export function FilePreviewThumbnail({ file }: FilePreviewThumbnailProps) {
  const { containerRef, isNearViewport } = useNearViewport();
  return (
    <div ref={containerRef} className="size-full overflow-hidden">
      {isNearViewport ? (
        <FilePreview file={file} label={file.filename} mode="thumbnail" />
      ) : (
        <FileTypeMark file={file} />
      )}
    </div>
  );
}
