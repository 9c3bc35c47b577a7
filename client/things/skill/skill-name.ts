import { firstCharacters } from "@/client/core/format/first-characters";

/** Words that are written in capitals wherever a skill is named. */
const ACRONYMS: ReadonlySet<string> = new Set(
  "ai api cli csv html id json mcp pr sdk sql ui ux pptx pdf gpt".split(" "),
);

/** What a skill without a title is called; also the key of its colour. */
export const UNTITLED_SKILL = "untitled-skill";

/** The name of a skill as people read it: "pdf-export_tool" is "PDF Export Tool". */
export function formatSkillName(name: string): string {
  const words = wordsOf(name).map((word) => {
    const lower = word.toLowerCase();
    if (ACRONYMS.has(lower)) return lower.toUpperCase();
    const [first = "", ...rest] = lower;
    return first.toUpperCase() + rest.join("");
  });
  return words.join(" ") || name;
}

/** Stands on the tile of a skill without an icon of its own. */
export function getSkillInitials(title: string): string {
  const initials = wordsOf(title)
    .slice(0, 2)
    .map((word) => firstCharacters(word, 1))
    .join("");
  return (initials || firstCharacters(title, 2)).toUpperCase() || ":)";
}

function wordsOf(name: string): string[] {
  return name.split(/[-_\s]+/).filter(Boolean);
}
