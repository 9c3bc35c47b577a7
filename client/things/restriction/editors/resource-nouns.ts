import type { RestrictionSystemSchema } from "@/api/types";

type WithResourceTypes = Pick<RestrictionSystemSchema, "resource_types">;

/** What one thing of a system is called inside a sentence, such as "channel". */
export function resourceNoun({ resource_types: [only, ...others] }: WithResourceTypes): string {
  if (!only || others.length > 0) return "resource";
  const noun = only.label.toLowerCase().trim();
  const shortNoun = noun.replace(/^github\s*/, "");
  return shortNoun === "repository" ? "repo" : shortNoun || noun;
}

/** The plural of a noun that comes with the schema. */
export function pluralizeNoun(noun: string): string {
  if (noun.endsWith("s") && !noun.endsWith("ss")) return noun;
  if (/(ss|x|z|ch|sh)$/.test(noun)) return `${noun}es`;
  if (/[^aeiou]y$/.test(noun)) return `${noun.slice(0, -1)}ies`;
  return `${noun}s`;
}

/** Says for how much of a system its access holds. */
export function resourceOverrideSummary(system: WithResourceTypes, overrideCount: number): string {
  const noun = resourceNoun(system);
  if (overrideCount === 0) return `Applies to all ${pluralizeNoun(noun)}`;
  return `${overrideCount} ${noun} ${overrideCount === 1 ? "override" : "overrides"}`;
}
