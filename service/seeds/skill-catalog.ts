/*
 * Fills the skill catalogue with recommended collections and directory listings, then puts some
 * skill canvases into particular states. For both kinds of outside skill a GitHub folder is stored
 * first, and the collection or listing points to it by the same path. The states at the end change
 * canvases that seedSkills and seedSkillSources sow, so those two have to run before this.
 */
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { type GithubFolder, githubFolders } from "../skills/github-folders";
import { skillCollections } from "../skills/skill-catalog";
import { skillListings } from "../skills/skill-directory";
import { canvasId, EVERYONE, grantTo, sowCanvas } from "./canvas-seed";
import { SUPPORT_REPLY } from "./skill-sources";

/**
 * The text becomes the body of SKILL.md, and files holds what lies beside it, by file name.
 */
interface OutsideSkill {
  readonly name: string;
  readonly description: string;
  readonly text: string;
  readonly installs: number;
  readonly files?: Readonly<Record<string, string>>;
}

const RECOMMENDED = "korvel/skills/tree/main";
const CREW = "writing-crew/skills";

const COLLECTIONS = [
  {
    id: "everyday-work",
    name: "Everyday work",
    description: "What most teams write every week.",
    skills: [
      {
        name: "weekly-update",
        description: "Writes what happened this week so that busy people read it to the end.",
        text: "Begin with what changed for the reader. Three points at most, each with its next step.",
        installs: 1834,
      },
      {
        name: "decision-record",
        description: "Keeps a decision with its reasons and with what was turned down.",
        text: "Write down the question, the decision, its reasons and the other ways, as in `template.md`.",
        installs: 921,
        files: { "template.md": "## Question\n\n## Decision\n\n## Reasons\n\n## What we turned down\n" },
      },
      {
        name: "meeting-agenda",
        description: "Plans a meeting by the decisions that it has to bring.",
        text: "One line for each decision, with who prepares it. What needs no decision is sent as a text.",
        installs: 640,
      },
    ],
  },
  {
    id: "product-teams",
    name: "Product teams",
    description: "From the first idea to the release.",
    skills: [
      {
        name: "api-review",
        description: "Reads the plan of an API as somebody who has to call it.",
        text: "Write the first three calls that a newcomer would make. Name what they would stumble over.",
        installs: 412,
      },
      {
        name: "user-story-splitter",
        description: "Cuts a large story into parts that are worth something alone.",
        text: "Each part lets somebody do something new. The first one can be shown within a week.",
        installs: 1,
      },
    ],
  },
] satisfies { id: string; name: string; description: string; skills: OutsideSkill[] }[];

/**
 * The position of an entry goes into its folder path, its listing id and its source type, so new
 * entries belong at the end. The last name is full of Markdown and a link, which a reader of the
 * listing has to show as plain text, and it has no installs.
 */
const LISTED: OutsideSkill[] = [
  {
    name: "press-release",
    description: "Writes news that editors can print as they are.",
    text: "The first sentence holds the whole news. No praise of ourselves.",
    installs: 48_300,
  },
  {
    name: "pdf-form-filler",
    description: "Fills in the fields of a PDF from a list of answers.",
    text: "List the fields first. Leave open what the answers don't say.",
    installs: 31_750,
  },
  {
    name: "sql-explainer",
    description: "Tells in words what a query answers.",
    text: "Say first which question it answers, then what each join adds.",
    installs: 12_490,
  },
  {
    name: "email-tone-check",
    description: "Finds what could sound harsh in a mail.",
    text: "Quote each such place with a friendlier wording. Change nothing else.",
    installs: 1500,
  },
  {
    name: "_bold_ *names* [here](https://skills.example)",
    description: "Names things by what they do.",
    text: "Offer three names, each with a sentence in which somebody uses it.",
    installs: 0,
  },
];

/** Skills that are recommended, more that the directory lists, and some in states of their own. */
export function seedSkillCatalog({ store }: ServiceContext): void {
  for (const { skills, ...collection } of COLLECTIONS) {
    // Stored under the path that the install address below ends in, so that the address leads to
    // this folder.
    for (const skill of skills) githubFolders(store).put(folderOf(`${RECOMMENDED}/${skill.name}`, skill));
    // The collection keeps only address and installs of each skill. Name, description and text are
    // found in the folder.
    skillCollections(store).put({
      ...collection,
      skills: skills.map(({ name, installs }) => ({
        github_install_url: `https://github.example/${RECOMMENDED}/${name}`,
        installs,
      })),
    });
  }
  for (const [place, skill] of LISTED.entries()) {
    // The number stands in for the name, since a name such as the last one would not make a usable
    // path.
    const path = `${CREW}/tree/main/${place}`;
    githubFolders(store).put(folderOf(path, skill));
    // Even positions are listed as from GitHub and odd ones as from a website: 0, 2 and 4 against
    // 1 and 3. The folder is set for both.
    skillListings(store).put({
      id: `listing_crew_${place}`,
      name: skill.name,
      installs: skill.installs,
      source: CREW,
      source_type: place % 2 === 0 ? "github" : "website",
      listing_url: `https://skills.example/${CREW}/${place}`,
      folder: path,
    });
  }
  seedStates({ store });
}

function folderOf(id: string, { name, description, text, files }: OutsideSkill): GithubFolder {
  // The name is written as a JSON string, which YAML reads as a quoted one, so brackets, stars and
  // colons in it do no harm. The description goes in bare and must not contain a colon followed by
  // a space.
  const frontmatter = `---\nname: ${JSON.stringify(name)}\ndescription: ${description}\n---`;
  // Extra files are spread last, so one that was itself called SKILL.md would replace the
  // generated text.
  return { id, commit: "a1f09c4", files: { "SKILL.md": `${frontmatter}\n\n${text}\n`, ...files } };
}

/**
 * Sows two more skills and then adjusts those that other seeds have made.
 */
function seedStates({ store }: Pick<ServiceContext, "store">): void {
  // Here the name is not quoted, unlike in folderOf, so it has to be plain YAML.
  const skill = (name: string, description: string, text: string) =>
    `---\nname: ${name}\ndescription: ${description}\n---\n\n${text}\n`;
  const offer = canvasId("skilloffer");
  sowCanvas(store, {
    id: offer,
    title: "Offer check",
    type: "skill",
    creator_id: "user_ana",
    content: skill(
      "Offer check",
      "Compares an offer with our price list before it goes out.",
      "Name each price that differs, with both figures. Say nothing of what fits.",
    ),
    updated_at: "2026-12-17T10:00:00.000Z",
    grants: [EVERYONE],
  });
  // Installation and use are set by a patch once the canvas is there, as sowCanvas is not given
  // them.
  canvases(store).patch(offer, { force_installed: true, installed_by: ["user_ana"], usage_count: 212 });

  // Unlike the one before, it is shared with a single viewer and not with everyone.
  const own = canvasId("skillownnotes");
  sowCanvas(store, {
    id: own,
    title: "one-on-one_notes",
    type: "skill",
    creator_id: "user_ana",
    content: skill(
      "one-on-one_notes",
      "Turns notes of a talk between two into points to come back to.",
      "Keep what was promised, and by whom. Leave out what was said in confidence.",
    ),
    updated_at: "2026-12-16T10:00:00.000Z",
    grants: [grantTo("user_ben", "viewer")],
  });
  canvases(store).patch(own, { installed_by: ["user_ana"], usage_count: 1 });

  // Keyed by the names from which canvasId makes the ids, so a name changed where the skill is
  // sown has to change here too.
  const uses = { skillrelease: 48, skillinterview: 7, skillsupportreply: 1204 };
  for (const [name, usage_count] of Object.entries(uses)) {
    canvases(store).patch(canvasId(name), { usage_count });
  }
  // One has an update, one is described by nobody yet.
  for (const id of [SUPPORT_REPLY, canvasId("skillfirstcall"), canvasId("skillchartpicker")]) {
    // Adds Ana to those who have it already: for the support reply that makes Rafael, Samuel and
    // Ana. The set keeps her from being entered twice. seedSkillSources writes the whole list
    // anew, so running it afterwards would drop her.
    const installed_by = new Set([...(canvases(store).get(id)?.installed_by ?? []), "user_ana"]);
    canvases(store).patch(id, { installed_by: [...installed_by] });
  }
}
