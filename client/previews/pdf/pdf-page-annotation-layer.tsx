/*
 * Lays the comments that belong to one page over it and turns what somebody marks there into new
 * ones. A stored target is kept in the page's size at scale 1, so every render reckons it into the
 * host's present size, and a fresh mark goes the other way before `add` gets it.
 */
import { AnnotationOverlay } from "../annotations/annotation-overlay";
import { isTarget } from "../annotations/annotation-target";
import { captureCanvasAnnotationScreenshot } from "../annotations/screenshots";
import type { FileAnnotations } from "../annotations/use-file-annotations";
import { type PdfTarget, pdfTargetOf, selectionOfPdfTarget } from "./pdf-annotation";
import type { PdfPageHost } from "./pdf-page-layout";

interface PdfPageAnnotationLayerProps {
  readonly host: PdfPageHost;
  readonly pageCount: number;
  readonly scale: number;
  readonly fileName: string;
  readonly isAnnotating: boolean;
  readonly fileAnnotations: FileAnnotations;
}

/** The comments on one page, exactly over it. */
export function PdfPageAnnotationLayer({
  host,
  pageCount,
  scale,
  fileName,
  isAnnotating,
  fileAnnotations,
}: PdfPageAnnotationLayerProps) {
  const { pageNumber, canvas, left, top, width, height } = host;
  const { attachments, add, updateBody } = fileAnnotations;
  // New targets are reckoned by dividing through the scale, so zero would give endless sizes.
  // Written as a negated test, it turns NaN away too.
  if (!(scale > 0 && width > 0 && height > 0)) return null;

  const annotations = attachments.flatMap((attachment, index) => {
    const { localId: id, body, target } = attachment;
    if (!isTarget(target, "pdf_point", "pdf_region") || target.page_number !== pageNumber) return [];
    // The number counts through the whole file: the third attachment is 3 even when it is the only
    // one on its page.
    return {
      id,
      label: index + 1,
      body,
      target,
      selection: selectionOfPdfTarget(target, host),
      onUpdateBody: (text: string) => updateBody(attachment, text),
    };
  });
  // A page that isn't drawn has no canvas, and its comment then goes without a picture.
  const captureScreenshot = async (target: PdfTarget) =>
    canvas
      ? captureCanvasAnnotationScreenshot({
          canvas,
          target,
          logicalSize: target.page_size,
          filename: `${fileName}-page-${pageNumber}-annotation.png`,
        })
      : undefined;
  return (
    <div className="absolute" style={{ left, top, width, height }}>
      <AnnotationOverlay<PdfTarget>
        isAnnotating={isAnnotating}
        createTarget={async (selection) => ({
          target: pdfTargetOf(selection, { pageNumber, pageCount, displaySize: { width, height }, scale }),
        })}
        captureScreenshot={captureScreenshot}
        resolveSelection={(target) => selectionOfPdfTarget(target, host)}
        onSubmit={add}
        annotations={annotations}
        nextAnnotationLabel={attachments.length + 1}
      />
    </div>
  );
}
