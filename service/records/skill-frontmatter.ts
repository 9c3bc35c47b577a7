import type { FrontmatterError } from "@/api/types";

/** The assistant reads all names and descriptions before it chooses a skill. */
const LONGEST = { name: 64, description: 1024 } as const;

/** What is wrong with the first lines of a skill. */
export function skillFrontmatterErrors(fields: Readonly<Record<string, unknown>>): FrontmatterError[] {
  return (["name", "description"] as const).flatMap((field) => {
    const value = fields[field] ?? "";
    const message =
      typeof value === "object" ? `The ${field} must be text` : textError(field, String(value).trim());
    return message ? [{ field, message }] : [];
  });
}

function textError(field: keyof typeof LONGEST, text: string): string | undefined {
  if (text === "") return `A skill needs a ${field}`;
  if ([...text].length > LONGEST[field]) return `The ${field} can have at most ${LONGEST[field]} characters`;
  return undefined;
}
