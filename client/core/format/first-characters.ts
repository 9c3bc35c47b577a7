/** Counted as people see them, so that an emoji isn't cut in half. */
export function firstCharacters(text: string, count: number): string {
  return [...text].slice(0, count).join("");
}
