/**
 * The named fields that a request sent. Bodies may carry fields that the contract doesn't know: a record is
 * changed by what is picked, never by a body as it came.
 */
export function pick<T extends object, Key extends keyof T>(body: T, ...keys: Key[]): Partial<Pick<T, Key>> {
  const sent = keys.filter((key) => body[key] !== undefined).map((key) => [key, body[key]]);
  return Object.fromEntries(sent) as Partial<Pick<T, Key>>;
}
