import { clamp } from "@/shared/plain-values";
import type { PdfPointTarget, PdfRegionTarget, PresentationRegionTarget } from "./annotation-target";
import type { Point, Rect, Size } from "./geometry";

/** A picture of an annotated spot. Whoever takes it revokes its address in the end. */
export interface ScreenshotAttachment {
  readonly file: File;
  readonly blobUrl: string;
}

type DrawnTarget = PdfPointTarget | PdfRegionTarget | PresentationRegionTarget;

interface CanvasScreenshotOptions {
  /** The page or slide as it is drawn. */
  readonly canvas: HTMLCanvasElement;
  readonly target: DrawnTarget;
  /** The size that the target's figures refer to. */
  readonly logicalSize: Size;
  readonly filename: string;
}

/** Around a point this much of the page is shown, in pixels of the drawing. */
const POINT_VIEW: Size = { width: 360, height: 240 };
const MIN_PADDING_PX = 24;
const MAX_PADDING_PX = 72;
const PADDING_SHARE = 0.15;

const MARK_COLOR = "#006adc";
const MARK_LINE_PX = 3;
const MARK_RADIUS_PX = 8;

/** Cuts an annotated spot out of a drawn page, and marks it there. Nothing where there is nothing to be cut. */
export async function captureCanvasAnnotationScreenshot({
  canvas,
  target,
  logicalSize,
  filename,
}: CanvasScreenshotOptions): Promise<ScreenshotAttachment | undefined> {
  const spot = spotOf(target);
  if (!(logicalSize.width > 0 && logicalSize.height > 0)) return undefined;
  const marked = toCanvasPixels(spot, {
    width: canvas.width / logicalSize.width,
    height: canvas.height / logicalSize.height,
  });
  const crop = keepInside(viewAround(marked), canvas);
  const picture = document.createElement("canvas");
  picture.width = Math.max(1, Math.round(crop.width));
  picture.height = Math.max(1, Math.round(crop.height));
  const context = picture.getContext("2d");
  if (!context) return undefined;
  context.drawImage(canvas, crop.x, crop.y, crop.width, crop.height, 0, 0, picture.width, picture.height);
  context.translate(-crop.x, -crop.y);
  drawMark(context, marked);
  const blob = await new Promise<Blob | null>((resolve) => picture.toBlob(resolve, "image/png"));
  return blob ? toAttachment(new File([blob], filename, { type: "image/png" })) : undefined;
}

/** A region, or a point without a size. */
type Spot = Rect | Point;

function spotOf(target: DrawnTarget): Spot {
  switch (target.type) {
    case "pdf_point":
      return target.point;
    case "pdf_region":
      return target.rect;
    case "presentation_region":
      return target.frame;
    default:
      throw new Error(`Unhandled coordinate annotation target: ${JSON.stringify(target)}`);
  }
}

function toCanvasPixels(spot: Spot, scale: Size): Spot {
  const point = { x: spot.x * scale.width, y: spot.y * scale.height };
  if (!("width" in spot)) return point;
  return { ...point, width: spot.width * scale.width, height: spot.height * scale.height };
}

function viewAround(spot: Spot): Rect {
  if (!("width" in spot)) {
    const { width, height } = POINT_VIEW;
    return { x: spot.x - width / 2, y: spot.y - height / 2, width, height };
  }
  const padding = clamp(PADDING_SHARE * Math.max(spot.width, spot.height), MIN_PADDING_PX, MAX_PADDING_PX);
  return {
    x: spot.x - padding,
    y: spot.y - padding,
    width: spot.width + 2 * padding,
    height: spot.height + 2 * padding,
  };
}

function keepInside({ x: left, y: top, width, height }: Rect, canvas: Size): Rect {
  const x = clamp(left, 0, canvas.width - 1);
  const y = clamp(top, 0, canvas.height - 1);
  return {
    x,
    y,
    width: Math.max(1, Math.min(width, canvas.width - x)),
    height: Math.max(1, Math.min(height, canvas.height - y)),
  };
}

function drawMark(context: CanvasRenderingContext2D, spot: Spot): void {
  context.strokeStyle = MARK_COLOR;
  context.fillStyle = MARK_COLOR;
  context.lineWidth = MARK_LINE_PX;
  if ("width" in spot) {
    context.strokeRect(spot.x, spot.y, spot.width, spot.height);
    return;
  }
  context.beginPath();
  context.arc(spot.x, spot.y, MARK_RADIUS_PX, 0, 2 * Math.PI);
  context.fill();
}

/** A framed page says itself what its picture is: anything but a plain picture would be stored under a false name. */
const PICTURE_TYPES = ["image/png", "image/jpeg", "image/webp"];

/** The picture in a base64 `data:` address. */
export function screenshotFromDataUrl(dataUrl: string, filename: string): ScreenshotAttachment {
  const comma = dataUrl.indexOf(",");
  const type = /^data:(.*);base64$/.exec(dataUrl.slice(0, Math.max(0, comma)))?.[1] ?? "image/png";
  if (comma === -1 || !PICTURE_TYPES.includes(type)) throw new Error("Invalid screenshot data URL");
  const bytes = Uint8Array.from(atob(dataUrl.slice(comma + 1)), (sign) => sign.charCodeAt(0));
  return toAttachment(new File([bytes], filename, { type }));
}

function toAttachment(file: File): ScreenshotAttachment {
  return { file, blobUrl: URL.createObjectURL(file) };
}
