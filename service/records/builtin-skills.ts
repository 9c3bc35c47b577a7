import type { BuiltinSkill } from "@/api/types";

interface BuiltinSkillRecord extends Omit<BuiltinSkill, "files"> {
  /** What the assistant is told when somebody chooses it. */
  readonly text: string;
}

/** The skills that come with the service. They have no canvas. */
export const builtinSkills: readonly BuiltinSkillRecord[] = [
  {
    skill_dir: "meeting-summary",
    name: "Meeting summary",
    description: "Sums up a meeting by what was decided, who does what and what stays open.",
    text: `Sum up the meeting in three lists, each left out where it would be empty:

1. **Decided**: each decision in one sentence, with its reason if one was given.
2. **To do**: who does what until when. Where nobody took it on, say so.
3. **Open**: questions that nobody could answer yet.

Take only what was said. Leave out greetings, asides and who spoke how long.`,
  },
  {
    skill_dir: "plain-words",
    name: "Plain words",
    description: "Says the same in short sentences that everybody understands.",
    text: `Say the same in words that everybody understands:

- One thought a sentence, and no more than fifteen words or so.
- Common words instead of terms. A term that is needed gets its meaning in brackets once.
- Who does something comes first: “The team tests it”, not “Testing is carried out”.
- Names, numbers, dates and links stay as they are. Nothing is added, and nothing that matters is left out.`,
  },
];
