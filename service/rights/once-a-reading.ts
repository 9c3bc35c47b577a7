let found: Map<string, unknown> | undefined;

/**
 * Lists hold thousands of things that lie in the same folders, and these in others. While a request only reads, what
 * follows from a folder alone is found out once. Of one that has to wait this holds until then.
 */
export function onceAReading<Result>(read: () => Result): Result {
  if (found) return read();
  found = new Map();
  try {
    return read();
  } finally {
    found = undefined;
  }
}

/** What `find` answers. Within a reading only the first one asks. */
export function onceFor<Value>(key: string, find: () => Value): Value {
  if (!found) return find();
  if (!found.has(key)) found.set(key, find());
  return found.get(key) as Value;
}
