import type { BuiltinSkill } from "@/api/types";

/** Those that are called or described so, or that need a connector of that name. */
export function filterBuiltinSkills(skills: readonly BuiltinSkill[], query: string): readonly BuiltinSkill[] {
  const wanted = query.trim().toLowerCase();
  return skills.filter(({ name, description = "", required_connectors = [] }) =>
    [name, description, ...required_connectors.map((connector) => connector.name)].some((text) =>
      text.toLowerCase().includes(wanted),
    ),
  );
}
