import { useFeaturesConfig } from "@/client/core/features/features-store";
import { type SkillStatus, type SkillsPageSearch, skillStatusOptions } from "./skills-search";

/** The view that the address chooses, and those that are offered. An old address may name another one: it shows all. */
export function useSkillStatus({ status = [] }: SkillsPageSearch) {
  const hasBuiltinSkills = useFeaturesConfig().features.builtin_skills_ui === true;
  const options = skillStatusOptions.filter(({ value }) => value !== "builtin" || hasBuiltinSkills);
  const [only] = status.length === 1 ? status : [];
  const current: SkillStatus = options.find(({ value }) => value === only)?.value ?? "all";
  return { status: current, options };
}
