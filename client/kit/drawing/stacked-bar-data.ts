/*
 * Turns either kind of chart source into one shape: rows with a field for each series, and series
 * with a unique data key, a label, a colour and a sum. The source's form decides which of two
 * functions prepares it, and a total that isn't above zero yields nothing. The helpers for keys,
 * colours, ticks and margins are pure functions.
 */
import { sum } from "@/shared/plain-values";

export interface StackedBarSegment {
  readonly label: string;
  readonly value: number;
  /**
   * Where it is missing, the colour follows from the position in the list.
   */
  readonly color?: string | undefined;
}

export interface StackedBarSeries {
  /** The field of the data's rows. */
  readonly key: string;
  readonly label: string;
  readonly color?: string | undefined;
}

/** Parts of one whole, or several series over categories. */
export type StackedBarSource =
  | { readonly segments: readonly StackedBarSegment[] }
  | {
      /**
       * The values may be of any type; numberOf makes numbers of them.
       */
      readonly data: readonly Readonly<Record<string, unknown>>[];
      readonly categoryKey: string;
      readonly series: readonly StackedBarSeries[];
    };

interface PreparedSeries {
  /**
   * The field in the prepared rows, unique within the chart and never equal to the category's
   * field.
   */
  readonly dataKey: string;
  readonly label: string;
  readonly color: string;
  /**
   * The part's own value, or a series' sum over all rows.
   */
  readonly value: number;
}

export interface PreparedStackedBars {
  readonly data: Record<string, unknown>[];
  readonly categoryKey: string;
  readonly series: readonly PreparedSeries[];
  readonly isComposition: boolean;
  readonly total: number;
}

/** What the chart is drawn from; nothing when there is nothing to see. */
export function prepareStackedBarData(source: StackedBarSource): PreparedStackedBars | undefined {
  // The presence of the field decides, so an empty list of segments still counts as a whole and
  // gives a total of 0.
  const prepared = "segments" in source ? prepareSegments(source.segments) : prepareSeries(source);
  return prepared.total > 0 ? prepared : undefined;
}

function prepareSegments(segments: readonly StackedBarSegment[]): PreparedStackedBars {
  // Filtering comes first, so the indexes of keys and colours have no gaps: of 3, 0 and 1 the last
  // becomes segment-1.
  const series = segments
    .filter(({ value }) => Number.isFinite(value) && value > 0)
    .map(({ label, value, color }, index) => ({
      dataKey: `segment-${index}`,
      label,
      color: color ?? chartSeriesColor(index),
      value,
    }));
  const row = Object.fromEntries(series.map(({ dataKey, value }) => [dataKey, value]));
  return {
    data: [{ category: "total", ...row }],
    categoryKey: "category",
    series,
    isComposition: true,
    total: sum(series.map(({ value }) => value)),
  };
}

function prepareSeries(source: Extract<StackedBarSource, { series: unknown }>): PreparedStackedBars {
  const { data, categoryKey } = source;
  // The category's field is taken from the start; a series of the same key would otherwise
  // overwrite the category in each row.
  const taken = new Set([categoryKey]);
  const series = source.series.map(({ key, label, color }, index) => {
    let dataKey = toChartSeriesKey(key);
    // "a b" and "a-b" are different series.
    while (taken.has(dataKey)) dataKey += `-${index}`;
    // Must happen before the next series is named, or two of them could share a field and one
    // would hide the other.
    taken.add(dataKey);
    return {
      dataKey,
      label,
      color: color ?? chartSeriesColor(index),
      values: data.map((row) => numberOf(row[key])),
    };
  });
  // Rows are built anew with just the category and the series' numbers. The values are found by
  // the row's position.
  const rows = data.map((row, position) => ({
    [categoryKey]: row[categoryKey],
    ...Object.fromEntries(series.map(({ dataKey, values }) => [dataKey, values[position]])),
  }));
  const prepared = series.map(({ values, ...rest }) => ({ ...rest, value: sum(values) }));
  return {
    data: rows,
    categoryKey,
    series: prepared,
    isComposition: false,
    total: sum(prepared.map(({ value }) => value)),
  };
}

function numberOf(value: unknown): number {
  // "2" counts as 2, while null, a missing field and text such as "Mon" count as 0, so one bad
  // cell can't turn a sum into NaN.
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
}

const SERIES_COLORS = 5;

/** One of the theme's colours for series; the sixth series has the first one's again. */
export function chartSeriesColor(index: number): string {
  // Index 7 gives 7 % 5 + 1, so the third colour.
  return `var(--color-chart-${(index % SERIES_COLORS) + 1})`;
}

/** A form of the key that can stand in the name of a colour's property. */
export function toChartSeriesKey(key: string): string {
  // Without the u flag \w covers ASCII letters, digits and the underscore, so "team size" becomes
  // "team-size" and "会議" becomes "--", which then gets the prefix "s-".
  const plain = key.replace(/[^\w-]/g, "-");
  return /^[a-z_]/i.test(plain) ? plain : `s-${plain}`;
}

/** From here on there is no room for all digits. */
const COMPACT_FROM = 10_000;

/**
 * Digits follow the reader's locale. In English 9999 is "9,999" and -12345 is "-12.3K"; the sign
 * plays no part in the choice.
 */
export function formatChartTick(value: number): string {
  if (Math.abs(value) < COMPACT_FROM) return value.toLocaleString(undefined, { maximumFractionDigits: 0 });
  return value.toLocaleString(undefined, { notation: "compact", maximumFractionDigits: 1 });
}

/**
 * In pixels. A whole that lies on its side has no margin left or right, so it can fill the frame's
 * width.
 */
export function stackedBarMargins(isHorizontal: boolean, isComposition: boolean) {
  if (isComposition) {
    return isHorizontal ? { top: 4, right: 0, bottom: 4, left: 0 } : { top: 8, right: 4, bottom: 8, left: 4 };
  }
  return isHorizontal ? { top: 8, right: 16, bottom: 8, left: 8 } : { top: 8, right: 12, bottom: 0, left: 0 };
}
