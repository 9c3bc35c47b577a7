/** Adds what isn't selected at the end, and removes what is. */
export function toggled<Value>(selected: readonly Value[], value: Value): Value[] {
  return selected.includes(value) ? selected.filter((each) => each !== value) : [...selected, value];
}

/** What a chip says of its selection: "Ana, Ben", or "Ana +2" for more than two. */
export function selectionLabel(names: readonly string[]): string | undefined {
  const [first, ...others] = names;
  return others.length > 1 ? `${first} +${others.length}` : names.join(", ") || undefined;
}
