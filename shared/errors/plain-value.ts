/** Deeper data says little about a failure and can be without end. */
const MAX_DEPTH = 5;

/**
 * A copy that can be written as JSON: errors become records of name, message, stack and their own fields, and
 * what refers back to itself is cut.
 */
export function plainValue(value: unknown, depth = MAX_DEPTH, above: readonly object[] = []): unknown {
  if (typeof value === "bigint" || typeof value === "symbol" || typeof value === "function")
    return String(value);
  if (typeof value !== "object" || value === null) return value;
  if (above.includes(value)) return "[Circular]";
  if ("toJSON" in value && typeof value.toJSON === "function") return value.toJSON();
  if (depth === 0) return Array.isArray(value) ? "[Array]" : "[Object]";
  const next = (part: unknown) => plainValue(part, depth - 1, [...above, value]);
  if (Array.isArray(value)) return value.map(next);
  return Object.fromEntries(fieldsOf(value).map(([key, part]) => [key, next(part)]));
}

function fieldsOf(value: object): [string, unknown][] {
  if (!(value instanceof Error)) return Object.entries(value);
  const { name, message, stack, cause } = value;
  // The cause given to the constructor is not among the entries.
  const own = Object.entries({ ...(cause === undefined ? {} : { cause }), ...value });
  return [["name", name], ["message", message], ["stack", stack], ...own];
}
