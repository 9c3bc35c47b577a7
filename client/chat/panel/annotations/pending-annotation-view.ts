/*
 * Turns an annotation that is still in the composer into the view a file annotation is drawn from.
 * The fields common to both cases are gathered first, then the upload state decides what is added:
 * progress while it uploads, a way to open the screenshot afterwards.
 */
import { type FileAnnotationAttachment, isUploading } from "@/client/core/chat/composer-attachment";
import type { FileAnnotationView } from "./annotation-view-model";
import { formatAnnotationTargetLabel } from "./target-label";

/** A comment on a file that waits in the composer. Its picture can be opened once the service has it. */
export function toPendingAnnotationView(
  annotation: FileAnnotationAttachment,
  openScreenshot: (address: string) => void,
): FileAnnotationView {
  const { localId, fileName, fileContentType, body, target, screenshotBlobUrl } = annotation;
  const view = {
    kind: "file",
    id: localId,
    fileName,
    contentType: fileContentType,
    body,
    targetLabel: formatAnnotationTargetLabel(target, { content_type: fileContentType, filename: fileName }),
  } as const;
  if (isUploading(annotation)) {
    const { uploadProgress } = annotation;
    return { ...view, uploading: true, uploadProgress, screenshotUrl: screenshotBlobUrl ?? undefined };
  }
  // The signed address wins over the local blob; with neither, both the picture and its handler
  // stay undefined.
  const screenshotUrl = annotation.screenshotSignedUrl ?? screenshotBlobUrl ?? undefined;
  return {
    ...view,
    screenshotUrl,
    onOpenScreenshot: screenshotUrl ? () => openScreenshot(screenshotUrl) : undefined,
  };
}
