/*
 * Turns the flat list of resource events into one group per source, ready to be drawn. One pass
 * drops other kinds of event and repeated addresses, converts what is left and files it under its
 * source; the groups are then sorted by size. A separate helper turns a total into the text to
 * show.
 */
import type { ResourceQueryResultEvent } from "@/api/types";
import type { ResourceEvent } from "@/client/chat/store/chat-state";

/** What tool calls found in one connected system. */
export interface ResourceResultGroup {
  readonly source: string;
  readonly iconUrl: string | undefined;
  readonly count: number;
  readonly results: readonly ResourceResult[];
}

export interface ResourceResult {
  readonly source: string;
  readonly type: string;
  readonly name: string;
  readonly iconUrl: string | undefined;
  readonly url: string | undefined;
  readonly label: string;
}

/** More results than that are told as "99+". */
const MOST_COUNTED = 99;

/** Groups by system, the largest first. The same address counts once. */
export function groupResourceResults(events: readonly ResourceEvent[]): ResourceResultGroup[] {
  const results = new Map<string, ResourceResult[]>();
  // Shared by all sources, so an address that turns up under two of them counts only for the
  // first. Events without an address can't be compared and are all kept.
  const addresses = new Set<string>();
  for (const event of events) {
    if (event.type !== "resource_query_result" || (event.url && addresses.has(event.url))) continue;
    if (event.url) addresses.add(event.url);
    const known = results.get(event.resource_source);
    if (known) known.push(toResult(event));
    else results.set(event.resource_source, [toResult(event)]);
  }
  // A group takes the icon of its first result. Sorting is stable, so sources with counts 2, 5 and
  // 2 come out as 5, 2, 2, with the two equal ones still in the order they were first met.
  return Array.from(results, ([source, found]) => ({
    source,
    iconUrl: found[0]?.iconUrl,
    count: found.length,
    results: found,
  })).sort((first, second) => second.count - first.count);
}

export function shownResultCount(total: number): string {
  return total >= MOST_COUNTED ? `${MOST_COUNTED}+` : String(total);
}

function toResult(event: ResourceQueryResultEvent): ResourceResult {
  return {
    source: event.resource_source,
    type: event.resource_type,
    name: event.resource_name,
    iconUrl: event.resource_icon_url ?? undefined,
    url: event.url ?? undefined,
    label: event.resource_type,
  };
}
