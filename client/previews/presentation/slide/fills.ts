import type { GradientFill, ImageFill, SlideFill } from "../package/slide-model";
import { type Drawing, type Rect, sheetOver } from "./drawing";
import { patternTile } from "./pattern-tile";
import { drawImagePart, MISSING_PICTURE_COLOR, reportPicture } from "./pictures";

const EMU_PER_PICTURE_PIXEL = 9525;
/** How strongly a pattern's colour covers its ground where the pattern itself can't be drawn. */
const PLAIN_PATTERN_ALPHA = 0.4;

/** Fills the outline of something that takes the rectangle. */
export async function paintFill(
  drawing: Drawing,
  fill: SlideFill,
  rect: Rect,
  outline: Path2D,
): Promise<void> {
  const { context } = drawing;
  if (fill.type === "image") {
    const style = await imageStyle(drawing, fill, rect);
    if (!style) return;
    context.fillStyle = style;
  } else if (fill.type === "gradient") {
    context.fillStyle = gradientStyle(context, fill, rect);
  } else {
    context.fillStyle = fill.type === "solid" ? fill.color : fill.background;
  }
  context.fill(outline);
  if (fill.type !== "pattern") return;

  // The ground has cast the shadow. The pattern's lines would cast theirs on it.
  context.shadowColor = "transparent";
  const tile = patternTile(fill);
  const pattern = tile && context.createPattern(tile, "repeat");
  if (!pattern) context.globalAlpha *= PLAIN_PATTERN_ALPHA;
  context.fillStyle = pattern ?? fill.foreground;
  context.fill(outline);
}

function gradientStyle(context: CanvasRenderingContext2D, fill: GradientFill, rect: Rect): CanvasGradient {
  const [middleX, middleY] = [rect.x + rect.width / 2, rect.y + rect.height / 2];
  let gradient: CanvasGradient;
  if (fill.kind === "radial") {
    const radius = Math.max(rect.width, rect.height) / 2 || 1;
    gradient = context.createRadialGradient(middleX, middleY, 0, middleX, middleY, radius);
  } else {
    const angle = (fill.angle * Math.PI) / 180;
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    const reach = (Math.abs(cos) * rect.width + Math.abs(sin) * rect.height) / 2;
    gradient = context.createLinearGradient(
      middleX - cos * reach,
      middleY - sin * reach,
      middleX + cos * reach,
      middleY + sin * reach,
    );
  }
  for (const { position, color } of fill.stops) {
    gradient.addColorStop(Math.min(Math.max(position, 0), 1), color);
  }
  return gradient;
}

async function imageStyle(
  drawing: Drawing,
  fill: ImageFill,
  rect: Rect,
): Promise<CanvasPattern | string | undefined> {
  try {
    const image = await createImageBitmap(fill.blob);
    if (drawing.isCancelled()) return undefined;
    const style = fill.tileScale
      ? tiled(drawing, image, fill.tileScale, rect)
      : stretched(drawing, image, fill, rect);
    image.close();
    return style;
  } catch (error) {
    if (drawing.isCancelled()) return undefined;
    reportPicture(error);
    return MISSING_PICTURE_COLOR;
  }
}

function tiled(
  { context, scale }: Drawing,
  image: ImageBitmap,
  { x, y }: NonNullable<ImageFill["tileScale"]>,
  rect: Rect,
): CanvasPattern | undefined {
  const pattern = context.createPattern(image, "repeat");
  const pixel = EMU_PER_PICTURE_PIXEL * scale;
  pattern?.setTransform(new DOMMatrix().translate(rect.x, rect.y).scale(x * pixel, y * pixel));
  return pattern ?? undefined;
}

function stretched(
  drawing: Drawing,
  image: ImageBitmap,
  fill: ImageFill,
  rect: Rect,
): CanvasPattern | undefined {
  // Beyond the edge a pattern is clear, and would let the ground shine through the outermost pixels.
  const edge = 1 / drawing.ratio;
  const larger = {
    x: rect.x - edge,
    y: rect.y - edge,
    width: rect.width + 2 * edge,
    height: rect.height + 2 * edge,
  };
  const sheet = sheetOver(larger, drawing);
  if (!sheet) return undefined;
  drawImagePart(sheet.context, image, fill.sourceRect, larger);
  const { canvas } = sheet.context;
  const pattern = drawing.context.createPattern(canvas, "no-repeat");
  pattern?.setTransform(
    new DOMMatrix()
      .translate(larger.x, larger.y)
      .scale(larger.width / canvas.width, larger.height / canvas.height),
  );
  return pattern ?? undefined;
}
