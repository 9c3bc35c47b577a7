import type { BuiltinSkill } from "@/api/types";
import { operations } from "./operations";

const BUILTIN_SKILLS: BuiltinSkill[] = [
  {
    skill_dir: "meeting-summary",
    name: "Meeting summary",
    description: "Sums up a meeting by what was decided, who does what and what stays open.",
    files: [{ path: "SKILL.md" }],
  },
  {
    skill_dir: "plain-words",
    name: "Plain words",
    description: "Says the same in short sentences that everybody understands.",
    files: [{ path: "SKILL.md" }],
  },
];

export const skills = operations({
  listBuiltinSkills: () => ({ data: BUILTIN_SKILLS }),
});
