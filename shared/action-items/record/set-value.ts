import { isRecord } from "@/shared/plain-values";
import { pathSegments } from "./action-value";

type Values = Record<string, unknown>;

/** Writes a value under a dotted path and makes the objects on the way. A path that can't be written is left out. */
export function setValueAtPath(object: Values, path: string, value: unknown): void {
  const segments = pathSegments(path);
  const last = segments?.at(-1);
  if (!segments || last === undefined) return;
  let place = object;
  for (const segment of segments.slice(0, -1)) {
    const present = place[segment];
    const next = isRecord(present) ? present : {};
    place[segment] = next;
    place = next;
  }
  place[last] = value;
}

/** Merges the source into the target: objects key by key, all else as a whole. */
export function mergeDeep<Target extends object>(target: Target, source: object): Target {
  const values = target as Values;
  for (const [key, value] of Object.entries(source)) {
    const present = values[key];
    if (isRecord(present) && isRecord(value)) mergeDeep(present, value);
    else values[key] = value;
  }
  return target;
}
