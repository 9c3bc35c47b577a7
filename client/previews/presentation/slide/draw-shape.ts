/*
 * Draws one shape with its effects, its fill, its outline and its text, from the bottom layer to
 * the top. drawShape sets up the rotation that body and text share, and drawBody paints the layers
 * in order. Painting a fill or a reflection is awaited, so cancellation is checked after each
 * before more is drawn.
 */
import type { SlideShape } from "../package/slide-model";
import { drawText } from "./draw-text";
import { type Drawing, type Rect, toRect } from "./drawing";
import { applyShadow, drawGlow, drawInnerShadow, drawReflection, drawShadow } from "./effects";
import { paintFill } from "./fills";
import { outlineOf } from "./outline";

export async function drawShape(drawing: Drawing, shape: SlideShape): Promise<void> {
  const { context } = drawing;
  const rect = toRect(shape.bounds, drawing.scale);
  context.save();
  if (shape.rotation) {
    const [middleX, middleY] = [rect.x + rect.width / 2, rect.y + rect.height / 2];
    // Canvas rotates around its origin, so the origin moves to the shape's middle and back.
    // Everything after this can use the unrotated box.
    context.translate(middleX, middleY);
    context.rotate(shape.rotation);
    context.translate(-middleX, -middleY);
  }
  await drawBody(drawing, shape, rect);
  if (!drawing.isCancelled()) drawText(drawing, shape, rect);
  context.restore();
}

async function drawBody(drawing: Drawing, shape: SlideShape, rect: Rect): Promise<void> {
  const { context, scale, ratio } = drawing;
  const { fill, stroke, glow, shadow, innerShadow, softEdge, reflection } = shape;
  // Effects need a fill or a line to come from. The text is still drawn by the caller.
  if (!fill && !stroke) return;
  const outline = outlineOf(shape, rect);
  if (reflection && fill) {
    await drawReflection(drawing, reflection, fill, rect, outline);
    if (drawing.isCancelled()) return;
  }
  if (glow) drawGlow(drawing, glow, outline, fill !== undefined);

  if (fill) {
    // Keeps the shadow or blur from reaching the inner shadow and the line that follow.
    context.save();
    if (fill.type === "image") {
      // It is clipped to the outline, and so would be its shadow. Blurred, nothing could be made out on it.
      if (shadow) drawShadow(drawing, shadow, outline);
    } else if (softEdge) context.filter = `blur(${Math.max(softEdge * scale * ratio, 0)}px)`;
    else if (shadow) applyShadow(drawing, shadow);
    await paintFill(drawing, fill, rect, outline);
    context.restore();
    // Comes after the restore, so the saved states stay balanced when drawing stops here.
    if (drawing.isCancelled()) return;
    if (innerShadow) drawInnerShadow(drawing, innerShadow, rect, outline);
  }
  if (stroke) {
    context.save();
    // A filled shape has already cast its shadow; with a second one from the line it would be too
    // dark.
    if (shadow && !fill) applyShadow(drawing, shadow);
    context.strokeStyle = stroke;
    context.lineWidth = 1;
    context.stroke(outline);
    context.restore();
  }
}
