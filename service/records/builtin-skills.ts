/*
 * Holds the built-in skills as constants and answers for them in two steps. The listing gives each
 * skill's details and the paths of its files, without their contents. A single file is then
 * fetched by the skill's folder and one of those paths. The main text is kept apart from the other
 * files, so both steps add it under its own file name.
 */
import type { BuiltinSkill, BuiltinSkillFile } from "@/api/types";
import { guessContentType } from "@/shared/files/content-type";

/**
 * The keys of `files` are paths from the skill's folder, and links in the texts have to match
 * them. `../SKILL.md` in `examples/weekly-sync.md`, for example, leads back to the main text.
 */
interface BuiltinSkillRecord extends Omit<BuiltinSkill, "files" | "icon_url"> {
  /** What the assistant is told when somebody chooses it. */
  readonly text: string;
  /** What its text leads to, by the places in its folder. */
  readonly files: Readonly<Record<string, string>>;
}

/**
 * Stands for `text` in listings and lookups, so `files` must not use this key itself: its entry
 * would replace the main text when a file is fetched.
 */
const SKILL_FILE = "SKILL.md";

/** The skills that come with the service. They have no canvas. */
export const builtinSkills: readonly BuiltinSkillRecord[] = [
  {
    skill_dir: "meeting-summary",
    name: "Meeting summary",
    description: "Sums up a meeting by what was decided, who does what and what stays open.",
    required_connectors: [{ name: "Google Calendar" }],
    text: `Sum up the meeting in three lists, each left out where it would be empty:

1. **Decided**: each decision in one sentence, with its reason if one was given.
2. **To do**: who does what until when. Where nobody took it on, say so.
3. **Open**: questions that nobody could answer yet.

Take only what was said. Leave out greetings, asides and who spoke how long.

[An example](examples/weekly-sync.md) shows how long a summary should be. Talks with customers follow [rules of their own](customer-calls.md).`,
    files: {
      "customer-calls.md": `# Talks with customers

- Begin with what the customer wants to reach, in their own words.
- What we promised stands in the list **To do**, with the day that was named.
- Prices and terms are quoted as they were said.

The form stays that of [every summary](SKILL.md).
`,
      "examples/weekly-sync.md": `# Weekly sync

**Decided**

- The beta opens on 14 March: support is complete by then.

**To do**

- Ben tests the import with forty teams until Friday.

**Open**

- Who answers support mail on the weekend?

Back to [the skill](../SKILL.md).
`,
    },
  },
  {
    skill_dir: "plain-words",
    name: "Plain words",
    description: "Says the same in short sentences that everybody understands.",
    text: `Say the same in words that everybody understands:

- One thought a sentence, and no more than fifteen words or so.
- Common words instead of terms. A term that is needed gets its meaning in brackets once.
- Who does something comes first: “The team tests it”, not “Testing is carried out”.
- Names, numbers, dates and links stay as they are. Nothing is added, and nothing that matters is left out.

[The list of words](words.csv) names common ones for frequent terms.`,
    files: {
      "words.csv": `instead of,say
utilise,use
commence,begin
in the event that,if
prior to,before
facilitate,help
`,
    },
  },
];

/** @param address Where the service is reached. */
export function builtinSkillAnswer(
  { text: _, files, ...skill }: BuiltinSkillRecord,
  address: string,
): BuiltinSkill {
  // `text` was taken out above, so the spread doesn't carry it along. For "plain-words" the paths
  // are `SKILL.md` and `words.csv`.
  return {
    ...skill,
    icon_url: `${address}/assets/icons/skills/${skill.skill_dir}.svg`,
    files: [SKILL_FILE, ...Object.keys(files)].map((path) => ({ path })),
  };
}

/** Only what the skill itself names is ever served. */
export function builtinSkillFile(skillDir: string, place: string): BuiltinSkillFile | undefined {
  const skill = builtinSkills.find(({ skill_dir }) => skill_dir === skillDir);
  if (!skill) return undefined;
  // In a map only the listed paths are found. A plain object would also answer to inherited names
  // such as `constructor`.
  const files: ReadonlyMap<string, string> = new Map([
    [SKILL_FILE, skill.text],
    ...Object.entries(skill.files),
  ]);
  const content = files.get(place);
  // Compared with undefined, so that an empty file would still be served.
  if (content === undefined) return undefined;
  // The size counts UTF-8 bytes, not characters. The main text of "plain-words" has four curly
  // quotes of three bytes each, so its size is 8 more than its length.
  return { content, content_type: guessContentType({ name: place }), size: Buffer.byteLength(content) };
}
