import { builtinSkills } from "../records/builtin-skills";
import { operations } from "./operations";

export const skills = operations({
  listBuiltinSkills: () => ({
    data: builtinSkills.map(({ text: _, ...skill }) => ({ ...skill, files: [{ path: "SKILL.md" }] })),
  }),
});
