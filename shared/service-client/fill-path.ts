/**
 * Puts values into a path template such as "/chats/{chat_id}/stream". Each value stays one segment: what could lead
 * to another path ("a/b", "..", nothing at all) is encoded or refused, so that an id from outside can't choose
 * the operation.
 */
export function fillPath(template: string, values: Readonly<Record<string, unknown>>): string {
  return template.replace(/\{([^{}]+)\}/g, (_, name: string) => segment(name, values[name]));
}

function segment(name: string, value: unknown): string {
  const text = value === undefined || value === null ? "" : String(value);
  // Addresses resolve "." and ".." away even when they are encoded.
  if (text === "" || text === "." || text === "..") {
    throw new TypeError(`"${text}" can't stand for "${name}" in a path`);
  }
  return encodeURIComponent(text);
}
