/*
 * Turns frames drawn over a slide into targets in the deck's units, and stored targets back into
 * rectangles on the screen. A comment therefore keeps its place at whatever size the slide is
 * shown. The overlay gets from here the slide's comments, the conversion both ways and a way to
 * take a screenshot of the canvas.
 */
import type { RefObject } from "react";
import { showInfoToast } from "@/client/kit/feedback/show-toasts";
import { AnnotationOverlay } from "@/client/previews/annotations/annotation-overlay";
import { isTarget, type PresentationRegionTarget } from "@/client/previews/annotations/annotation-target";
import { type AnnotationSelection, type Size, scaleRectToPage } from "@/client/previews/annotations/geometry";
import { captureCanvasAnnotationScreenshot } from "@/client/previews/annotations/screenshots";
import type { FileAnnotations } from "@/client/previews/annotations/use-file-annotations";

/** What a slide needs to be commented on. */
export interface SlideAnnotationContext {
  readonly fileName: string;
  readonly isAnnotating: boolean;
  readonly fileAnnotations: FileAnnotations;
}

interface SlideAnnotationLayerProps extends SlideAnnotationContext {
  readonly slideIndex: number;
  /** In the deck's own units. */
  readonly slideSize: Size;
  /**
   * As shown on the page, in CSS pixels.
   */
  readonly displaySize: Size;
  readonly canvasRef: RefObject<HTMLCanvasElement | null>;
}

/** The comments on one slide, exactly over it. */
export function SlideAnnotationLayer({
  slideIndex,
  slideSize,
  displaySize,
  canvasRef,
  fileName,
  isAnnotating,
  fileAnnotations,
}: SlideAnnotationLayerProps) {
  const { attachments, add, updateBody } = fileAnnotations;
  // Scales from the slide size stored with the target, not from the deck's. In a slide 9,144,000
  // wide, a frame at 2,286,000 stands at 200 when the slide is shown 800 pixels wide.
  const selectionOf = ({ frame, slide_size }: PresentationRegionTarget): AnnotationSelection => ({
    kind: "region",
    rect: scaleRectToPage(frame, slide_size, displaySize),
  });
  // Other slides' comments are dropped within the map, so that `index` still counts through the
  // whole file. Filtering first would start the labels at 1 on each slide.
  const annotations = attachments.flatMap((attachment, index) => {
    const { localId: id, body, target } = attachment;
    if (!isTarget(target, "presentation_region") || target.slide_index !== slideIndex) return [];
    return {
      id,
      label: index + 1,
      body,
      target,
      selection: selectionOf(target),
      onUpdateBody: (text: string) => updateBody(attachment, text),
    };
  });
  // The target is in the deck's units while the canvas has pixels of its own, so the slide's size
  // goes along as the logical size.
  const captureScreenshot = async (target: PresentationRegionTarget) =>
    canvasRef.current
      ? captureCanvasAnnotationScreenshot({
          canvas: canvasRef.current,
          target,
          logicalSize: slideSize,
          filename: `${fileName}-slide-${target.slide_label}-annotation.png`,
        })
      : undefined;
  return (
    <AnnotationOverlay<PresentationRegionTarget>
      isAnnotating={isAnnotating}
      createTarget={async (selection) => {
        const target = slideTargetOf(selection, slideIndex, slideSize, displaySize);
        return target && { target };
      }}
      onInvalidSelection={() => showInfoToast("Drag a frame around what you want to comment on")}
      captureScreenshot={captureScreenshot}
      resolveSelection={selectionOf}
      onSubmit={add}
      annotations={annotations}
      nextAnnotationLabel={attachments.length + 1}
    />
  );
}

/** A slide has no place for comments on a single point. */
function slideTargetOf(
  selection: AnnotationSelection,
  slideIndex: number,
  { width, height }: Size,
  displaySize: Size,
): PresentationRegionTarget | undefined {
  if (selection.kind === "point") return undefined;
  // The way back from `selectionOf`: 200 of 800 pixels becomes 2,286,000 of 9,144,000.
  const frame = scaleRectToPage(selection.rect, displaySize, { width, height });
  // The slide's size is stored beside the frame, since the frame can't be scaled without it. The
  // anchor is the frame's middle: x 100 and width 50 give 125.
  return {
    type: "presentation_region",
    slide_index: slideIndex,
    slide_label: String(slideIndex + 1),
    slide_size: { width, height },
    frame,
    anchor_point: { x: frame.x + frame.width / 2, y: frame.y + frame.height / 2 },
  };
}
