/** "Notes.txt", or "Notes 2.txt" where that is taken. */
export function uniqueFileName(name: string, taken: readonly string[]): string {
  const known = new Set(taken.map((other) => other.toLowerCase()));
  const [, stem = name, ending = ""] = /^(.+?)(\.[^.]*)?$/.exec(name) ?? [];
  let unique = name;
  for (let number = 2; known.has(unique.toLowerCase()); number++) unique = `${stem} ${number}${ending}`;
  return unique;
}
