import { replaceEqualDeep } from "@tanstack/react-query";
import { isRecord } from "@/shared/plain-values";

type Fields = Readonly<Record<string, unknown>>;

/**
 * Undoes one change in a cached answer that may have changed further since: what was `before` comes back wherever the
 * answer still holds what the change made of it, `after`. Records in lists are told apart by their id.
 */
export function takeBack(current: unknown, before: unknown, after: unknown): unknown {
  if (before === after) return current;
  if (isRecord(current) && isRecord(before) && isRecord(after)) return takeBackFields(current, before, after);
  if (Array.isArray(current) && Array.isArray(before) && Array.isArray(after)) {
    return takeBackItems(current, before, after);
  }
  return isSame(current, after) ? before : current;
}

function takeBackFields(current: Fields, before: Fields, after: Fields): Fields {
  const fields: Record<string, unknown> = { ...current };
  for (const name of new Set([...Object.keys(before), ...Object.keys(after)])) {
    fields[name] = takeBack(current[name], before[name], after[name]);
    if (fields[name] === undefined && !(name in before)) delete fields[name];
  }
  return fields;
}

function takeBackItems(current: unknown[], before: unknown[], after: unknown[]): unknown[] {
  if ([...current, ...before, ...after].every((item) => keyOf(item) !== undefined)) {
    return takeBackKeyedItems(current, before, after);
  }
  // The pages of a long list have no ids, but keep their places. Later ones may have been read meanwhile.
  if (before.length === after.length && current.length >= after.length) {
    return current.map((item, index) => takeBack(item, before[index], after[index]));
  }
  return isSame(current, after) ? before : current;
}

function takeBackKeyedItems(current: unknown[], before: unknown[], after: unknown[]): unknown[] {
  const old = byKey(before);
  const changed = byKey(after);
  const kept = current
    .filter((item) => old.has(keyOf(item)) || !changed.has(keyOf(item)))
    .map((item) => {
      const key = keyOf(item);
      return old.has(key) && changed.has(key) ? takeBack(item, old.get(key), changed.get(key)) : item;
    });
  const items = takeBackOrder(kept, before, after);
  for (const [index, item] of before.entries()) {
    if (changed.has(keyOf(item)) || byKey(items).has(keyOf(item))) continue;
    items.splice(placeAfter(items, before.slice(0, index)), 0, item);
  }
  return items;
}

/** What the change moved goes back, unless it was moved again since. */
function takeBackOrder(items: unknown[], before: unknown[], after: unknown[]): unknown[] {
  const shared = [items, before, after].map(byKey);
  const keysOf = (list: unknown[]) => list.map(keyOf).filter((key) => shared.every((keys) => keys.has(key)));
  const oldOrder = keysOf(before);
  const order = keysOf(after);
  if (isSame(order, oldOrder) || !isSame(keysOf(items), order)) return items;
  const found = byKey(items);
  const moved = new Set(order);
  let next = 0;
  return items.map((item) => (moved.has(keyOf(item)) ? found.get(oldOrder[next++]) : item));
}

/** The place behind the nearest of the items that stood before it. */
function placeAfter(items: unknown[], earlier: unknown[]): number {
  const keys = items.map(keyOf);
  const neighbour = earlier.findLast((item) => keys.includes(keyOf(item)));
  return neighbour === undefined ? 0 : keys.indexOf(keyOf(neighbour)) + 1;
}

function byKey(items: readonly unknown[]): Map<unknown, unknown> {
  return new Map(items.map((item) => [keyOf(item), item]));
}

/** A record's id, or a plain value itself. */
function keyOf(item: unknown): unknown {
  return typeof item === "object" && item !== null ? (item as Fields).id : item;
}

function isSame(first: unknown, second: unknown): boolean {
  return replaceEqualDeep(first, second) === first;
}
