/*
 * Counts changes by state, for the whole list and for each outside system. An item belongs to the
 * system it names, or else to the one that the beginning of its type stands for; the items of each
 * system then go through the same count as the whole list.
 */
import type { ActionItem } from "@/api/types";

/**
 * The last three add up to count.
 */
export interface ActionItemCounts {
  readonly count: number;
  readonly accepted: number;
  readonly rejected: number;
  readonly pending: number;
}

export interface ActionItemsProgress extends ActionItemCounts {
  /** By the outside system that the items change, or "unknown". */
  readonly targetSystems: Readonly<Record<string, ActionItemCounts>>;
}

export const UNKNOWN_SYSTEM = "unknown";

/** How the types of changes begin, and the system in which each is made. */
const SYSTEMS_BY_TYPE: readonly (readonly [prefix: string, system: string])[] = [
  ["issue_", "linear"],
  ["linear_", "linear"],
  ["github_", "github"],
  ["gmail_", "gmail"],
  ["google_calendar_", "google_calendar"],
  ["google_d", "google_drive"],
  ["slack_", "slack"],
  ["discord_", "discord"],
  ["microsoft_teams_", "microsoft_teams"],
  ["figma_", "figma"],
  ["canvas_", "korvel"],
  ["folder_", "korvel"],
  ["agent_", "korvel"],
  ["skill_", "korvel"],
  ["wiki_", "korvel"],
];

/**
 * Gives an entry for each system that occurs and none for the others; an empty list gives zeros
 * and no systems.
 */
export function countActionItems(items: readonly ActionItem[]): ActionItemsProgress {
  const systems = new Set(items.map(systemOf));
  const countOf = (system: string) => countStates(items.filter((item) => systemOf(item) === system));
  const targetSystems = Object.fromEntries([...systems].map((system) => [system, countOf(system)]));
  return { ...countStates(items), targetSystems };
}

/** An item counts as open until somebody has decided on it. */
function countStates(items: readonly ActionItem[]): ActionItemCounts {
  const accepted = items.filter(({ result }) => result?.status === "accepted").length;
  const rejected = items.filter(({ result }) => result?.status === "rejected").length;
  // Whatever is neither accepted nor rejected is pending: 4 items with 1 accepted and 1 rejected
  // leave 2.
  return { count: items.length, accepted, rejected, pending: items.length - accepted - rejected };
}

function systemOf({ action, target_system: named }: ActionItem): string {
  // Brings a given name to the form used in the table, so "Google Drive" becomes "google_drive"
  // and both ways lead to one entry.
  if (named) return named.toLowerCase().replaceAll(" ", "_");
  return SYSTEMS_BY_TYPE.find(([prefix]) => action.type.startsWith(prefix))?.[1] ?? UNKNOWN_SYSTEM;
}
