/** "member" or "members": a count other than 1 takes an "s". */
export function pluralize(word: string, count: number): string {
  return count === 1 ? word : `${word}s`;
}

/** "1 member", "1,204 members" */
export function countOf(count: number, noun: string): string {
  return `${count.toLocaleString()} ${pluralize(noun, count)}`;
}

/** The text with its first letter in upper case. */
export function capitalize(text: string): string {
  const [first = "", ...rest] = text;
  return first.toUpperCase() + rest.join("");
}

// Enough to catch a slip; whether the address exists only a letter can tell.
const EMAIL_ADDRESS = /^[^\s@<>()",;:]+@[a-z0-9]([a-z0-9-]*[a-z0-9])?(\.[a-z0-9]([a-z0-9-]*[a-z0-9])?)+$/i;

export function isValidEmailAddress(text: string): boolean {
  return EMAIL_ADDRESS.test(text);
}
