import { isTooMuchText } from "@/shared/document/longest-text";
import { ServiceError } from "../contract/service-error";
import { skillFrontmatterErrors } from "../records/skill-frontmatter";
import { readFrontmatter } from "../records/skills";

const SKILL_FILE = "SKILL.md";

/** By their places in the skill's folder. */
type SkillFiles = ReadonlyMap<string, Uint8Array>;

export interface SkillPackage {
  readonly name: string;
  /** What `SKILL.md` says, its frontmatter included. */
  readonly content: string;
  /** All others. */
  readonly files: SkillFiles;
}

/** The skill that lies in a folder. Throws what is wrong with it in words for whoever imports it. */
export function readSkillPackage(folder: SkillFiles): SkillPackage {
  const files = new Map(folder);
  const bytes = files.get(SKILL_FILE);
  if (!bytes) throw faulty(`There is no ${SKILL_FILE} in this folder.`);
  files.delete(SKILL_FILE);
  const content = textOf(bytes);
  if (isTooMuchText(content)) throw faulty(`${SKILL_FILE} is too long.`);
  return { name: nameIn(content), content, files };
}

/** Many programs pack a folder with its name, and put notes of their own beside it. */
export function skillFolderIn(archive: SkillFiles): SkillFiles {
  let files = [...archive].filter(([place]) => !/(^|\/)(\.|__MACOSX\/)/.test(place));
  const isInside = () => {
    const folder = files[0]?.[0].match(/^[^/]+\//)?.[0];
    return folder !== undefined && files.every(([place]) => place.startsWith(folder));
  };
  while (isInside()) files = files.map(([place, bytes]) => [place.slice(place.indexOf("/") + 1), bytes]);
  return new Map(files);
}

function textOf(bytes: Uint8Array): string {
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(bytes).replaceAll("\r\n", "\n");
  } catch {
    throw faulty(`${SKILL_FILE} is no text in UTF-8.`);
  }
}

function nameIn(content: string): string {
  const frontmatter = readFrontmatter(content);
  if (frontmatter.error) throw faulty(`The frontmatter of ${SKILL_FILE} can't be read: ${frontmatter.error}`);
  if (!frontmatter.fields) throw faulty(`${SKILL_FILE} doesn't begin with a frontmatter.`);
  const errors = skillFrontmatterErrors(frontmatter.fields);
  if (errors.length > 0) {
    const reasons = errors.map(({ message }) => `${message}.`);
    throw faulty(`The frontmatter of ${SKILL_FILE} has faults: ${reasons.join(" ")}`);
  }
  return String(frontmatter.fields.name).trim();
}

function faulty(reason: string): ServiceError {
  return new ServiceError(422, reason);
}
