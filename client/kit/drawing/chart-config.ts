import type { ComponentType, ReactNode } from "react";
import { isRecord } from "@/shared/plain-values";

type ThemeName = "light" | "dark";

/** What a chart calls and how it paints its series, by their keys. */
export type ChartConfig = Record<string, ChartConfigEntry>;

export interface ChartConfigEntry {
  readonly label?: ReactNode;
  /** Shown in place of the colour mark. */
  readonly icon?: ComponentType | undefined;
  readonly color?: string | undefined;
  readonly theme?: Readonly<Partial<Record<ThemeName, string>>> | undefined;
}

/** The properties `--color-KEY` with which the elements of a chart are painted. */
export function chartColorProperties(config: ChartConfig, theme: ThemeName): Record<string, string> {
  const properties: Record<string, string> = {};
  for (const [key, entry] of Object.entries(config)) {
    const color = entry.theme?.[theme] ?? entry.color;
    if (color) properties[`--color-${key}`] = color;
  }
  return properties;
}

/** The entry of what the chart library reports. An item, or the data behind it, can name a key of its own. */
export function getChartConfigEntry(
  config: ChartConfig,
  item: unknown,
  key: string,
): ChartConfigEntry | undefined {
  if (!isRecord(item)) return undefined;
  const payload = isRecord(item.payload) ? item.payload : {};
  const ownKey = [item.key, payload.key].find((name) => typeof name === "string");
  return entryOf(config, ownKey ?? key) ?? entryOf(config, key);
}

function entryOf(config: ChartConfig, key: string): ChartConfigEntry | undefined {
  return Object.hasOwn(config, key) ? config[key] : undefined;
}
