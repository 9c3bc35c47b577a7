import { firstCharacters } from "@/client/core/format/first-characters";

/** Colours that names are told apart by, readable as text in both themes. */
const NAME_COLORS = [
  "var(--color-main-700)",
  "var(--color-main-800)",
  "var(--color-icon-stroke)",
  "var(--color-success-subtle-foreground)",
  "var(--color-warning-subtle-foreground)",
  "var(--color-destructive-subtle-foreground)",
] as const;

interface NamedPerson {
  readonly full_name?: string | null;
  readonly email?: string | null;
}

/** What a person is called: the full name, else the e-mail address. */
export function userDisplayName(user: NamedPerson): string {
  return user.full_name || user.email || "";
}

/** One letter for a small avatar, or the first letters of the first two words. */
export function getInitials(name: string, hasTwoLetters = false): string {
  if (!hasTwoLetters) return firstCharacters(name, 1);
  const [first = "", second = ""] = name.split(" ");
  return firstCharacters(first, 1) + firstCharacters(second, 1) || firstCharacters(name, 2);
}

/** The same colour for the same key, everywhere. */
export function colorFromName(key: string): string {
  let hash = 0;
  for (const character of key) hash = (Math.imul(hash, 31) + character.charCodeAt(0)) | 0;
  return NAME_COLORS[Math.abs(hash) % NAME_COLORS.length] ?? NAME_COLORS[0];
}
