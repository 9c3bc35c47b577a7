import type { FileAnnotationAttachment } from "@/client/core/chat/composer-attachment";
import { useOptionalComposerAttachments } from "@/client/core/chat/composer-attachments-context";
import type { PreviewProps } from "../files/preview-props";
import type { AnnotationTarget } from "./annotation-target";
import type { ScreenshotAttachment } from "./screenshots";

export interface NewAnnotation<Target extends AnnotationTarget = AnnotationTarget> {
  readonly body: string;
  readonly target: Target;
  readonly screenshot?: ScreenshotAttachment | undefined;
}

export interface FileAnnotations {
  /** Whether comments on files go anywhere from here. Without it a preview has no annotation mode. */
  readonly isEnabled: boolean;
  /** Those of this file, in the order in which they were added: the first is number 1. */
  readonly attachments: readonly FileAnnotationAttachment[];
  readonly add: (annotation: NewAnnotation) => void;
  readonly updateBody: (attachment: FileAnnotationAttachment, body: string) => void;
}

/** The comments on a file that wait in the composer beside its preview. */
export function useFileAnnotations({ fileId, fileName, fileContentType }: PreviewProps): FileAnnotations {
  const isEnabled = useOptionalComposerAttachments((composer) => composer.fileAnnotationsEnabled) ?? false;
  const all = useOptionalComposerAttachments((composer) => composer.fileAnnotationAttachments) ?? [];
  const addAttachment = useOptionalComposerAttachments((composer) => composer.addFileAnnotationAttachment);
  const updateBody = useOptionalComposerAttachments(
    (composer) => composer.updateFileAnnotationAttachmentBody,
  );
  const getAttachments = useOptionalComposerAttachments((composer) => composer.getAttachments);
  return {
    isEnabled,
    attachments: all.filter((attachment) => attachment.fileId === fileId),
    add({ body, target, screenshot }) {
      addAttachment?.({
        fileId,
        fileName,
        fileContentType,
        body,
        target,
        ...(screenshot && { screenshotFile: screenshot.file, screenshotBlobUrl: screenshot.blobUrl }),
      });
    },
    updateBody(attachment, body) {
      const isWaiting = getAttachments?.().some(
        (one) => one.type === "file_annotation" && one.localId === attachment.localId,
      );
      if (isWaiting) updateBody?.(attachment, body);
      // Its message was sent while somebody rewrote it: the new text goes along with the next one.
      else addAttachment?.({ fileId, fileName, fileContentType, body, target: attachment.target });
    },
  };
}
