export type LevelShape = "scroll" | "bloom";

/** How wide bars and the gaps between them are, and how high a bar of a value stands, in pixels. */
export interface BarLayout {
  readonly barWidth: number;
  readonly gap: number;
  readonly heightOf: (value: number) => number;
}

const BLOOM_BAR_PX = 2;
const BLOOM_GAP_PX = 3;
/** Of the height there is; a scrolling bar never touches the edges. */
const SCROLL_HEIGHT_SHARE = 0.8;
/** On lower bars the steps from light to dark would be a smudge. */
const GRADIENT_ABOVE_PX = 5;
/** Where each of the three colours stands, from a bar's upper end to its lower one. */
const GRADIENT_STOPS = [0, 0.25, 1] as const;

export type BarColors = readonly [light: string, middle: string, dark: string];

export function barLayout(
  shape: LevelShape,
  barsCount: number,
  { width, height }: { readonly width: number; readonly height: number },
): BarLayout {
  if (shape === "bloom") {
    const heightOf = (value: number) => BLOOM_BAR_PX + (height - BLOOM_BAR_PX) * value;
    return { barWidth: BLOOM_BAR_PX, gap: BLOOM_GAP_PX, heightOf };
  }
  const gap = Math.max(1, Math.floor(width / (barsCount * 4)));
  const barWidth = Math.max(1, Math.floor((width - gap * (barsCount - 1)) / barsCount));
  return { barWidth, gap, heightOf: (value) => Math.max(barWidth, value * SCROLL_HEIGHT_SHARE * height) };
}

/** Draws one bar for each value in the middle of a canvas of that size. */
export function drawBars(
  context: CanvasRenderingContext2D,
  size: { readonly width: number; readonly height: number },
  { barWidth, gap, heightOf }: BarLayout,
  values: readonly number[],
  colors: BarColors,
): void {
  context.clearRect(0, 0, size.width, size.height);
  const allWidth = barWidth * values.length + gap * (values.length - 1);
  const start = Math.floor((size.width - allWidth) / 2);
  values.forEach((value, bar) => {
    const height = heightOf(value);
    const top = (size.height - height) / 2;
    context.fillStyle = height > GRADIENT_ABOVE_PX ? gradient(context, top, height, colors) : colors[2];
    context.beginPath();
    context.roundRect(start + (barWidth + gap) * bar, top, barWidth, height, barWidth / 2);
    context.fill();
  });
}

function gradient(
  context: CanvasRenderingContext2D,
  top: number,
  height: number,
  colors: BarColors,
): CanvasGradient {
  const fill = context.createLinearGradient(0, top, 0, top + height);
  GRADIENT_STOPS.forEach((stop, index) => {
    fill.addColorStop(stop, colors[index] ?? colors[2]);
  });
  return fill;
}
