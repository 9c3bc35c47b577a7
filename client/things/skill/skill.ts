import type { Canvas } from "@/api/types";

/** Whether somebody uses a skill, by their own choice or by an admin's. */
export function isSkillInstalled({ installed, force_installed }: Canvas): boolean {
  return installed === true || force_installed === true;
}

/** Both groups keep the order of the list. */
export function splitSkillsByInstallState(skills: readonly Canvas[]) {
  return {
    installedSkills: skills.filter(isSkillInstalled),
    availableSkills: skills.filter((skill) => !isSkillInstalled(skill)),
  };
}

/** What a skill says of itself. */
export function skillDescription({ frontmatter }: Canvas): string | undefined {
  const description = frontmatter?.type === "skill" ? frontmatter.fields?.description : undefined;
  return typeof description === "string" ? description : undefined;
}
