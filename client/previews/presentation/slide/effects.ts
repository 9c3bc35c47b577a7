import type { SlideFill, SlideGlow, SlideReflection, SlideShadow } from "../package/slide-model";
import type { Drawing, Rect } from "./drawing";
import { paintFill } from "./fills";

/** Further away than any canvas is wide. */
const OUT_OF_SIGHT_PX = 100_000;
/** A larger mirror image takes more memory than it shows: it is drawn coarser. */
const MAX_MIRROR_SIDE = 2048;

/** Whatever is drawn next casts this shadow. */
export function applyShadow({ context, scale, ratio }: Drawing, shadow: SlideShadow): void {
  context.shadowColor = shadow.color;
  context.shadowBlur = Math.max(shadow.blur, 0) * scale * ratio;
  context.shadowOffsetX = shadow.offsetX * scale * ratio;
  context.shadowOffsetY = shadow.offsetY * scale * ratio;
}

/** The shadow of what lets none fall itself. */
export function drawShadow(drawing: Drawing, shadow: SlideShadow, outline: Path2D): void {
  castOnly(drawing, shadow, () => drawing.context.fill(outline));
}

/** The shadow that the edge of a hole casts into it. */
export function drawInnerShadow(drawing: Drawing, shadow: SlideShadow, rect: Rect, outline: Path2D): void {
  const { context } = drawing;
  const around = new Path2D();
  around.rect(rect.x - rect.width, rect.y - rect.height, 3 * rect.width, 3 * rect.height);
  around.addPath(outline);
  context.save();
  context.clip(outline);
  castOnly(drawing, shadow, () => context.fill(around, "evenodd"));
  context.restore();
}

/** Light around a filled shape, or around the line of an empty one. */
export function drawGlow(drawing: Drawing, glow: SlideGlow, outline: Path2D, isFilled: boolean): void {
  const { context } = drawing;
  castOnly(drawing, { ...glow, offsetX: 0, offsetY: 0 }, () => {
    // As wide as the glow reaches: blurred only, it would fade at the very edge.
    context.lineWidth = Math.max(glow.blur * drawing.scale, 1);
    context.lineJoin = "round";
    context.stroke(outline);
    if (isFilled) context.fill(outline);
  });
}

/** The shape upside down under itself, fading away from it. */
export async function drawReflection(
  drawing: Drawing,
  { alpha }: SlideReflection,
  fill: SlideFill,
  rect: Rect,
  outline: Path2D,
): Promise<void> {
  const mirror = mirrorFor(rect, drawing.ratio);
  if (!mirror) return;
  mirror.save();
  await paintFill({ ...drawing, context: mirror }, fill, rect, outline);
  mirror.restore();
  if (drawing.isCancelled()) return;

  const bottom = rect.y + rect.height;
  const fade = mirror.createLinearGradient(0, rect.y, 0, bottom);
  fade.addColorStop(0.5, "transparent");
  fade.addColorStop(1, "black");
  mirror.globalCompositeOperation = "destination-in";
  mirror.fillStyle = fade;
  mirror.fillRect(rect.x, rect.y, rect.width, rect.height);

  const { context } = drawing;
  context.save();
  context.globalAlpha = alpha;
  context.translate(0, 2 * bottom);
  context.scale(1, -1);
  context.drawImage(mirror.canvas, rect.x, rect.y, rect.width, rect.height);
  context.restore();
}

/** A canvas that shows just the rectangle. */
function mirrorFor({ x, y, width, height }: Rect, ratio: number): CanvasRenderingContext2D | null {
  if (width === 0 || height === 0) return null;
  const canvas = document.createElement("canvas");
  canvas.width = Math.ceil(Math.min(width * ratio, MAX_MIRROR_SIDE));
  canvas.height = Math.ceil(Math.min(height * ratio, MAX_MIRROR_SIDE));
  const context = canvas.getContext("2d");
  context?.scale(canvas.width / width, canvas.height / height);
  context?.translate(-x, -y);
  return context;
}

/** Draws out of sight, so that only the shadow falls on the slide. */
function castOnly(drawing: Drawing, shadow: SlideShadow, draw: () => void): void {
  const { context } = drawing;
  context.save();
  applyShadow(drawing, shadow);
  context.shadowOffsetX += OUT_OF_SIGHT_PX;
  context.setTransform(new DOMMatrix().translate(-OUT_OF_SIGHT_PX, 0).multiply(context.getTransform()));
  draw();
  context.restore();
}
