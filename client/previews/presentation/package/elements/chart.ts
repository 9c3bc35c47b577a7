import {
  attributeOf,
  childOf,
  childrenOf,
  descendantOf,
  numberOf,
  parseXmlPart,
} from "@/client/previews/package/package-xml";
import { formatNumber } from "@/shared/office-files/spreadsheet/number-format";
import { readLineColor } from "../fills";
import type { PartContext } from "../slide-context";
import type { ChartSeries, ChartType, SlideBounds, SlideChart } from "../slide-model";

/** Of a chart that holds several kinds, the first of these is shown. */
const CHART_TYPES: readonly (readonly [string, ChartType])[] = [
  ["barChart", "column"],
  ["bar3DChart", "column"],
  ["lineChart", "line"],
  ["line3DChart", "line"],
  ["areaChart", "area"],
  ["area3DChart", "area"],
  ["pieChart", "pie"],
  ["pie3DChart", "pie"],
  ["doughnutChart", "pie"],
  ["ofPieChart", "pie"],
  ["scatterChart", "scatter"],
  ["bubbleChart", "scatter"],
  ["radarChart", "radar"],
];

const ACCENTS = 6;
/** More could not be told apart on a slide. A file may name a place that is billions away. */
const MAX_POINTS = 5000;

export function readChart(path: string, bounds: SlideBounds, context: PartContext): SlideChart | undefined {
  const plot = descendantOf(parseXmlPart(context.zip, path), "plotArea");
  for (const [name, type] of CHART_TYPES) {
    const chart = childOf(plot, name);
    if (!chart) continue;
    const series = childrenOf(chart, "ser");
    const [first] = series;
    if (!first) return undefined;
    return {
      type: "chart",
      bounds,
      chartType: attributeOf(childOf(chart, "barDir"), "val") === "bar" ? "bar" : type,
      categories: readCategories(childOf(first, "cat") ?? childOf(first, "xVal")),
      series: series.map((element, index) => readSeries(element, index, context)),
    };
  }
  return undefined;
}

function readSeries(series: Element, index: number, { colorScheme }: PartContext): ChartSeries {
  const properties = childOf(series, "spPr");
  const own = readLineColor(properties, colorScheme) ?? readLineColor(childOf(properties, "ln"), colorScheme);
  const name = childOf(series, "tx");
  return {
    name: readPoints(name).join(" ") || (childOf(name, "v")?.textContent ?? ""),
    color: own ?? colorScheme.get(`accent${(index % ACCENTS) + 1}`),
    values: readPoints(childOf(series, "val") ?? childOf(series, "yVal")).map((text) => Number(text) || 0),
  };
}

/** Days and the like are stored as numbers. */
function readCategories(data: Element | undefined): string[] {
  const format = childOf(descendantOf(data, "numCache"), "formatCode")?.textContent;
  const points = readPoints(data);
  return format ? points.map((text) => text && formatNumber(Number(text), format)) : points;
}

/** What the file holds of a range of cells, each at its place. */
function readPoints(data: Element | undefined): string[] {
  // Categories of several levels have the innermost first.
  const holder = descendantOf(data, "lvl") ?? descendantOf(data, "pt")?.parentElement ?? undefined;
  const points: string[] = [];
  for (const point of childrenOf(holder, "pt")) {
    const index = numberOf(point, "idx", points.length);
    if (index >= 0 && index < MAX_POINTS) points[index] = childOf(point, "v")?.textContent ?? "";
  }
  return Array.from(points, (text) => text ?? "");
}
