/** Names that would reach what all objects share. Outside servers choose the names in some paths. */
const CLOSED_NAMES = new Set(["__proto__", "constructor", "prototype"]);

/** Whether a name can stand in a dotted path. */
function isPathSegment(name: string): boolean {
  return name !== "" && !name.includes(".") && !CLOSED_NAMES.has(name);
}

/** The names of a dotted path; nothing for one that can't be written. */
export function pathSegments(path: string): readonly string[] | undefined {
  const segments = path.split(".");
  return segments.every(isPathSegment) ? segments : undefined;
}

/** The value of an action under a dotted path, such as "team_with_properties.team_key". */
export function getActionValue(action: object, path: string): unknown {
  let value: unknown = action;
  for (const segment of pathSegments(path) ?? [""]) {
    if (typeof value !== "object" || value === null || !Object.hasOwn(value, segment)) return undefined;
    value = (value as Record<string, unknown>)[segment];
  }
  return value;
}

/** The same as a text; an empty one for what isn't there. */
export function getActionText(action: object, path: string): string {
  return valueText(getActionValue(action, path));
}

/** A value as the text of a field. */
export function valueText(value: unknown): string {
  if (value === null || value === undefined) return "";
  return typeof value === "object" ? JSON.stringify(value, null, 2) : String(value);
}
