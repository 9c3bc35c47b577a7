/*
 * Decodes pictures and draws them, cropped, into their place on the slide. A picture that fails is
 * logged and marked with a crossed box instead of throwing, so the elements after it are still
 * drawn. Image fills share the cropping, the reporting and the placeholder colour.
 */
import { appBridge } from "@/client/core/bridge/app-bridge";
import type { SlidePicture, SourceRect } from "../package/slide-model";
import { type Drawing, type Rect, toRect } from "./drawing";

/** What stands where a picture can't be shown. */
export const MISSING_PICTURE_COLOR = "#f1f2f4";
const MISSING_PICTURE_EDGE = "#c3c7cd";

export async function drawPicture(drawing: Drawing, picture: SlidePicture): Promise<void> {
  // Worked out before the try, since the placeholder needs it too.
  const rect = toRect(picture.bounds, drawing.scale);
  try {
    const image = await createImageBitmap(picture.blob);
    // The slide may have been given up during the decoding. The bitmap is closed either way, which
    // frees its pixels without waiting for garbage collection.
    if (!drawing.isCancelled()) drawImagePart(drawing.context, image, picture.sourceRect, rect);
    image.close();
  } catch (error) {
    if (drawing.isCancelled()) return;
    drawMissingPicture(drawing.context, rect);
    reportPicture(error);
  }
}

/** Draws what is left of an image after its crop, stretched into the rectangle. */
export function drawImagePart(
  context: CanvasRenderingContext2D,
  image: ImageBitmap,
  crop: SourceRect | undefined,
  { x, y, width, height }: Rect,
): void {
  if (!crop) {
    context.drawImage(image, x, y, width, height);
    return;
  }
  // The crop holds fractions of the image cut from each side. With left at 0.5, an image of 20 by
  // 10 is read from x 10 with a width of 10. Crops that leave nothing still read one pixel.
  context.drawImage(
    image,
    crop.left * image.width,
    crop.top * image.height,
    Math.max(image.width * (1 - crop.left - crop.right), 1),
    Math.max(image.height * (1 - crop.top - crop.bottom), 1),
    x,
    y,
    width,
    height,
  );
}

/** One picture that fails leaves the rest of the slide as it is. */
export function reportPicture(error: unknown): void {
  appBridge.logger.error("Failed to render PPTX preview", { error });
}

function drawMissingPicture(context: CanvasRenderingContext2D, { x, y, width, height }: Rect): void {
  // Keeps the placeholder's colours and line width from leaking into what is drawn next.
  context.save();
  context.fillStyle = MISSING_PICTURE_COLOR;
  context.fillRect(x, y, width, height);
  context.strokeStyle = MISSING_PICTURE_EDGE;
  context.lineWidth = 1;
  context.strokeRect(x, y, width, height);
  context.beginPath();
  context.moveTo(x, y);
  context.lineTo(x + width, y + height);
  context.moveTo(x + width, y);
  context.lineTo(x, y + height);
  context.stroke();
  context.restore();
}
