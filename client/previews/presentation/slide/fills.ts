/*
 * Paints the inside of an outline on a canvas with a plain colour, a gradient, a pattern or an
 * image. paintFill sends an image down a separate path that must wait for its blob to decode,
 * while the other kinds set a fill style and fill the outline at once. The context's fill style,
 * shadow, alpha and clip are changed and not put back, so a caller saves and restores around the
 * call, as renderSlideToCanvas does.
 */
import type { GradientFill, ImageFill, SlideFill } from "../package/slide-model";
import type { Drawing, Rect } from "./drawing";
import { patternTile } from "./pattern-tile";
import { drawImagePart, MISSING_PICTURE_COLOR, reportPicture } from "./pictures";

/**
 * An inch has 914400 EMU, so this takes a picture to have 96 pixels to the inch.
 */
const EMU_PER_PICTURE_PIXEL = 9525;
/** How strongly a pattern's colour covers its ground where the pattern itself can't be drawn. */
const PLAIN_PATTERN_ALPHA = 0.4;

/** Fills the outline of something that takes the rectangle. May leave the context clipped to it. */
export async function paintFill(
  drawing: Drawing,
  fill: SlideFill,
  rect: Rect,
  outline: Path2D,
): Promise<void> {
  const { context } = drawing;
  if (fill.type === "image") return fillWithImage(drawing, fill, rect, outline);
  if (fill.type === "gradient") context.fillStyle = gradientStyle(context, fill, rect);
  else context.fillStyle = fill.type === "solid" ? fill.color : fill.background;
  context.fill(outline);
  if (fill.type !== "pattern") return;

  // The ground has cast the shadow. The pattern's lines would cast theirs on it.
  context.shadowColor = "transparent";
  const tile = patternTile(fill);
  const pattern = tile && context.createPattern(tile, "repeat");
  // Multiplied, not set, so a transparency already on the context is kept: 0.5 becomes 0.2.
  if (!pattern) context.globalAlpha *= PLAIN_PATTERN_ALPHA;
  context.fillStyle = pattern ?? fill.foreground;
  context.fill(outline);
}

function gradientStyle(context: CanvasRenderingContext2D, fill: GradientFill, rect: Rect): CanvasGradient {
  const [middleX, middleY] = [rect.x + rect.width / 2, rect.y + rect.height / 2];
  let gradient: CanvasGradient;
  if (fill.kind === "radial") {
    // An empty rectangle would give a radius of 0, and a gradient between two equal circles paints
    // nothing.
    const radius = Math.max(rect.width, rect.height) / 2 || 1;
    gradient = context.createRadialGradient(middleX, middleY, 0, middleX, middleY, radius);
  } else {
    const angle = (fill.angle * Math.PI) / 180;
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    // Half the box's extent along the gradient's direction, so the end colours land on opposite
    // corners. A box of 200 by 100 at 45 degrees gives 0.707 * 300 / 2, about 106.
    const reach = (Math.abs(cos) * rect.width + Math.abs(sin) * rect.height) / 2;
    gradient = context.createLinearGradient(
      middleX - cos * reach,
      middleY - sin * reach,
      middleX + cos * reach,
      middleY + sin * reach,
    );
  }
  for (const { position, color } of fill.stops) {
    // addColorStop throws for a position outside 0 to 1.
    gradient.addColorStop(Math.min(Math.max(position, 0), 1), color);
  }
  return gradient;
}

async function fillWithImage(
  { context, scale, isCancelled }: Drawing,
  { blob, tileScale, sourceRect }: ImageFill,
  rect: Rect,
  outline: Path2D,
): Promise<void> {
  try {
    const image = await createImageBitmap(blob);
    if (isCancelled()) return;
    if (tileScale) {
      const pattern = context.createPattern(image, "repeat");
      const pixel = EMU_PER_PICTURE_PIXEL * scale;
      // A pattern repeats from the context's origin unless moved, so the tiles are made to start
      // at the rectangle's corner.
      pattern?.setTransform(
        new DOMMatrix().translate(rect.x, rect.y).scale(tileScale.x * pixel, tileScale.y * pixel),
      );
      context.fillStyle = pattern ?? MISSING_PICTURE_COLOR;
      context.fill(outline);
    } else {
      context.clip(outline);
      drawImagePart(context, image, sourceRect, rect);
    }
    image.close();
  } catch (error) {
    // Nothing is reported or painted for a slide that was given up while the image was decoding.
    if (isCancelled()) return;
    reportPicture(error);
    context.fillStyle = MISSING_PICTURE_COLOR;
    context.fill(outline);
  }
}
