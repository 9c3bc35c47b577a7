/*
 * Paints a chart onto a canvas as a pie, as lying bars or, for whatever other type, as standing
 * bars. drawChart derives one text size from the chart's box and sets the font; margins, legends,
 * swatches and labels are multiples of that size. The helpers measure text with the font already
 * set on the context, so it has to be set before they run.
 */
import { DEFAULT_ACCENT_COLORS } from "../package/default-colors";
import type { SlideChart } from "../package/slide-model";
import { type Drawing, type Rect, toRect } from "./drawing";
import { cutLabel, smallPrintFont } from "./small-print";

const AXIS_COLOR = "#9aa1ab";
const TEXT_COLOR = "#374151";
const SERIES_COLOR = "#4472c4";
const MIN_TEXT_PX = 6;
const MAX_TEXT_PX = 14;
/** Of the chart's shorter side. */
const TEXT_SHARE = 0.05;

/** These are multiples of the text's size. */
const LEGEND_BAND = 1.6;
const LABEL_BAND = 1.4;
const BAR_LABEL_WIDTH = 4;
const SWATCH = 0.9;
const SWATCH_GAP = 0.5;
const PIE_LEGEND_LINE = 1.5;

/** Of a category's band, what stays free on each side. */
const BAND_GAP = 0.18;
/** Of a bar's own room. */
const BAR_THICKNESS = 0.85;
/** Of the chart's width, at most. */
const PIE_LEGEND_SHARE = 0.5;

export function drawChart({ context, scale }: Drawing, chart: SlideChart): void {
  const rect = toRect(chart.bounds, scale);
  const shorter = Math.min(rect.width, rect.height);
  // A chart of 400 by 200 pixels gets 0.05 * 200 = 10 pixel text. Below 120 pixels on the shorter
  // side it stays at 6, above 280 at 14.
  const size = Math.min(Math.max(TEXT_SHARE * shorter, MIN_TEXT_PX), MAX_TEXT_PX);
  context.save();
  context.font = smallPrintFont(size);
  if (chart.chartType === "pie") drawPie(context, chart, rect, size);
  else drawBars(context, chart, rect, size);
  context.restore();
}

function drawBars(context: CanvasRenderingContext2D, chart: SlideChart, rect: Rect, size: number): void {
  const { categories, series } = chart;
  // A single series gets no legend, so its bars may use that room as well.
  const legend = series.length > 1 ? LEGEND_BAND * size : 0;
  const isLying = chart.chartType === "bar";
  // Names beside the bars take their room from the bars: they would cover what stands beside the chart.
  const names = isLying && categories.some(Boolean) ? BAR_LABEL_WIDTH * size : 0;
  // One text size stays free on each side of the plot, before the legend and the names take their
  // share.
  const [left, top] = [rect.x + size + names, rect.y + size + legend];
  const width = rect.width - 2 * size - names;
  const height = rect.height - 2 * size - legend - LABEL_BAND * size;
  // The longest list decides: three categories and a series of five values give five bands, two of
  // them without a label.
  const count = series.reduce((most, { values }) => Math.max(most, values.length), categories.length);
  // In a box too small for its margins the bars would get negative lengths, and without bands
  // there is nothing to divide the axis by.
  if (width <= 0 || height <= 0 || count === 0) return;
  const bottom = top + height;

  context.strokeStyle = AXIS_COLOR;
  context.lineWidth = 1;
  context.beginPath();
  context.moveTo(left, top);
  context.lineTo(left, bottom);
  context.lineTo(left + width, bottom);
  context.stroke();

  const band = (isLying ? height : width) / count;
  // With a band of 100 pixels and two series, 64 pixels remain between the gaps, so each bar has
  // 32 of room and is 27.2 thick. The second bar of the first band begins at 18 + 32 = 50.
  const room = (band * (1 - 2 * BAND_GAP)) / series.length;
  const thickness = Math.max(BAR_THICKNESS * room, 1);
  const largest = largestValue(chart);
  for (const [number, { values, color = SERIES_COLOR }] of series.entries()) {
    context.fillStyle = color;
    for (const [index, value] of values.entries()) {
      // Bars begin at zero, so a negative value gets no length. The largest value fills the whole
      // axis.
      const share = Math.max(value, 0) / largest;
      const offset = band * (index + BAND_GAP) + room * number;
      if (isLying) context.fillRect(left, top + offset, share * width, thickness);
      else context.fillRect(left + offset, bottom - share * height, thickness, share * height);
    }
  }

  context.fillStyle = TEXT_COLOR;
  context.textBaseline = isLying ? "middle" : "top";
  context.textAlign = isLying ? "right" : "center";
  for (const [index, category] of categories.entries()) {
    if (!category) continue;
    const middle = band * (index + 0.5);
    // A lying bar's name has the fixed column reserved above, a standing bar's only its own band,
    // so that neighbouring names don't run into each other.
    const label = cutLabel(context, category, isLying ? BAR_LABEL_WIDTH * size : band);
    if (isLying) context.fillText(label, left - 2, top + middle);
    else context.fillText(label, left + middle, bottom + 2);
  }
  if (series.length > 1) drawSeriesLegend(context, chart, rect, size);
}

function largestValue({ series }: SlideChart): number {
  let largest = 0;
  for (const { values } of series) for (const value of values) largest = Math.max(largest, value);
  // Where no value is above zero, 1 keeps the shares from being divided by zero.
  return largest || 1;
}

function drawSeriesLegend(
  context: CanvasRenderingContext2D,
  { series }: SlideChart,
  rect: Rect,
  size: number,
): void {
  const [swatch, gap] = [SWATCH * size, SWATCH_GAP * size];
  const y = rect.y + 0.8 * size;
  let x = rect.x + size;
  context.textBaseline = "middle";
  context.textAlign = "left";
  for (const { name, color = SERIES_COLOR } of series) {
    context.fillStyle = color;
    context.fillRect(x, y - swatch / 2, swatch, swatch);
    context.fillStyle = TEXT_COLOR;
    context.fillText(name, x + swatch + gap / 2, y);
    // Each entry starts where the measured name before it ends, so the names need the same font
    // here as when they are drawn. The entries stay on one line.
    x += swatch + gap / 2 + context.measureText(name).width + 1.5 * gap;
  }
}

/** The first series as a pie, with its categories beside it. */
function drawPie(context: CanvasRenderingContext2D, chart: SlideChart, rect: Rect, size: number): void {
  // Negative values count as zero: they take no angle and don't reduce the total.
  const values = (chart.series[0]?.values ?? []).map((value) => Math.max(value, 0));
  const total = values.reduce((sum, value) => sum + value, 0);
  // Without a positive value there are no shares to draw, and the legend is left out too.
  if (total <= 0) return;
  const swatch = SWATCH * size;
  const longest = chart.categories.reduce(
    (width, name) => Math.max(width, context.measureText(name).width),
    0,
  );
  // Stays 0 when no category has a name, which leaves the whole width to the pie. Otherwise a long
  // name can claim no more than half of it.
  const legend = longest && Math.min(longest + swatch + 2 * size, PIE_LEGEND_SHARE * rect.width);
  const room = Math.min(rect.width - legend, rect.height);
  // In a box of 400 by 200 with 10 pixel text and a longest name of 60, the legend takes 60 + 9 +
  // 20 = 89. The room is then 200 and the radius 90.
  const radius = Math.max((room - 2 * size) / 2, 1);
  const [middleX, middleY] = [rect.x + radius + size, rect.y + rect.height / 2];
  // The first slice begins at twelve o'clock; canvas angles grow clockwise from three o'clock.
  let angle = -Math.PI / 2;
  for (const [index, value] of values.entries()) {
    const end = angle + (value / total) * 2 * Math.PI;
    context.fillStyle = sliceColor(index);
    context.beginPath();
    context.moveTo(middleX, middleY);
    context.arc(middleX, middleY, radius, angle, end);
    context.fill();
    angle = end;
  }

  const x = middleX + radius + size;
  const textX = x + swatch + (SWATCH_GAP * size) / 2;
  let y = rect.y + size;
  context.textBaseline = "middle";
  context.textAlign = "left";
  for (const [index, category] of chart.categories.entries()) {
    // Entries that would start below the chart are dropped.
    if (y > rect.y + rect.height) return;
    context.fillStyle = sliceColor(index);
    context.fillRect(x, y - swatch / 2, swatch, swatch);
    context.fillStyle = TEXT_COLOR;
    context.fillText(cutLabel(context, category, rect.x + rect.width - textX), textX, y);
    y += PIE_LEGEND_LINE * size;
  }
}

function sliceColor(index: number): string {
  // Slices and legend entries both take their colour from here by index, which keeps them matched.
  // The colours repeat once the list is used up.
  return DEFAULT_ACCENT_COLORS[index % DEFAULT_ACCENT_COLORS.length] ?? SERIES_COLOR;
}
