export function normalizeSettingsQuery(query: string): string {
  return query.trim().toLowerCase().replaceAll(/\s+/g, " ");
}

/** What settings are called changes seldom, and each letter compares all of it. */
const comparable = new Map<string, string>();

function comparableText(text: string): string {
  const known = comparable.get(text);
  if (known !== undefined) return known;
  const normal = normalizeSettingsQuery(text);
  comparable.set(text, normal);
  return normal;
}

/** How close the words are, 0 closest; null when some of them is nowhere. */
export function scoreSettingsMatch(label: string, query: string, fields: readonly string[]): number | null {
  const name = comparableText(label);
  if (name === query) return 0;
  if (name.startsWith(query)) return 1;
  if (` ${name}`.includes(` ${query}`)) return 2;
  if (name.includes(query)) return 3;
  const all = [name, ...fields.map(comparableText)];
  if (all.some((text) => ` ${text}`.includes(` ${query}`))) return 4;
  // The words may stand apart, each at the beginning of one.
  const isEverywhere = query.split(" ").every((word) => all.some((text) => ` ${text}`.includes(` ${word}`)));
  return isEverywhere ? 5 : null;
}
