/** The file of a skill that tells what it does. */
const MAIN_FILE = "SKILL.md";

/** What the viewer's address says of the file that it shows. */
interface SkillFileSearch {
  /** Its path in the skill's folder; nothing for the main one, which has one address only. */
  readonly file?: string | undefined;
}

/** A path that could lead out of the skill's folder counts as absent: it becomes part of the service's address. */
export function skillFileSearch(path: string | undefined): SkillFileSearch {
  const isKept = path && path !== MAIN_FILE && !path.split("/").some((part) => part === "." || part === "..");
  return { file: isKept ? path : undefined };
}

export function selectedSkillFile({ file = MAIN_FILE }: SkillFileSearch): string {
  return file;
}
