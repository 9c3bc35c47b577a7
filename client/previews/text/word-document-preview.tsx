/*
 * Shows a DOCX file in the shared HTML frame, from an address asked of the service under a key
 * that holds the file's id. A thumbnail goes without document controls and interactions.
 */
import type { PreviewProps } from "../files/preview-props";
import { getDocxPreviewUrl } from "../files/stored-files";
import { HtmlPreviewFrame } from "../frame/html-preview-frame";

/** The pages of a word processor's document, as the service draws them. */
export function WordDocumentPreview({ thumbnail = false, ...file }: PreviewProps) {
  return (
    <HtmlPreviewFrame
      {...file}
      queryKey={["docx-preview-url", file.fileId]}
      resolvePreviewUrl={async (signal) => ({ url: await getDocxPreviewUrl(file.fileId, signal) })}
      annotationScreenshotFileKind="docx"
      documentControls={!thumbnail}
      interactionsEnabled={!thumbnail}
    />
  );
}
