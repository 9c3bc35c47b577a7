/*
 * Stores GitHub folders and directory listings from which skills can be imported, and sows three
 * skill canvases, two of them with an origin among these. Folders, listings and origins are tied
 * together only by their paths and addresses, which are built from the same two prefixes or
 * written to match. How a canvas compares with its source shows in its content and, where one is
 * given, its commit.
 */
import type { ServiceContext } from "../context";
import { type CanvasRecord, canvases } from "../records/canvases";
import { type GithubFolder, githubFolders } from "../skills/github-folders";
import { type SkillListing, skillListings } from "../skills/skill-directory";
import { type CanvasSeed, canvasId, EVERYONE, sowCanvas } from "./canvas-seed";

/**
 * Exported because the skill catalogue adds an installation to this same canvas.
 */
export const SUPPORT_REPLY = canvasId("skillsupportreply");

const HANDBOOK = "northwind/handbook/tree/main/skills";
const DATA_TOOLS = "data-tools/skills/tree/main";

/**
 * Used both for the folder and for the canvas imported from it, so the two texts cannot drift
 * apart.
 */
const CHART_PICKER = `---
name: chart-picker
description: Chooses the chart that answers the question.
---

Ask what is compared. Time goes from left to right, parts of a whole into one bar.
`;

/**
 * The ids are repository paths, and the listings below name two of them. The folder half-written
 * has no description in its frontmatter, and the one for minutes has a second file that its text
 * refers to.
 */
const FOLDERS: GithubFolder[] = [
  {
    id: `${HANDBOOK}/minutes`,
    commit: "5b0c1e7",
    files: {
      "SKILL.md": `---
name: Minutes
description: Writes the minutes of a meeting so that whoever missed it can go on.
license: For Northwind only
---

Begin with what was decided. Then who does what until when, as in \`examples/weekly-sync.md\`.

Leave out who spoke how long.
`,
      "examples/weekly-sync.md": `**Decided**: the beta opens on 14 March.

**To do**: Ben tests the import with forty teams until Friday.
`,
    },
  },
  {
    id: `${HANDBOOK}/support-reply`,
    commit: "e41a9d3",
    files: {
      "SKILL.md": `---
name: Support reply
description: Answers a customer's question with the next step first.
---

Say first what the customer can do now, then why it happened.

If nobody knows the reason yet, say when we write again.
`,
      "words.md": "We say *team*, not *account*.\n",
    },
  },
  {
    id: `${HANDBOOK}/half-written`,
    commit: "09d2f7c",
    files: { "SKILL.md": "---\nname: Half written\n---\n\nStill to come.\n" },
  },
  {
    id: `${DATA_TOOLS}/csv-cleaner`,
    commit: "77aa310",
    files: {
      "SKILL.md": `---
name: csv-cleaner
description: Finds empty lines, doubled rows and mixed date formats in a CSV file.
---

Read the first hundred lines before you change anything. List what you found, then ask.
`,
    },
  },
  {
    id: `${DATA_TOOLS}/chart-picker`,
    commit: "77aa310",
    files: {
      "SKILL.md": CHART_PICKER,
    },
  },
];

/**
 * Name and installs are all that differ. From csv-cleaner come listing_csv-cleaner and the folder
 * data-tools/skills/tree/main/csv-cleaner, which has to be the id of a stored folder.
 */
const LISTINGS: SkillListing[] = [
  { name: "csv-cleaner", installs: 15_240 },
  { name: "chart-picker", installs: 950 },
].map(({ name, installs }) => ({
  id: `listing_${name}`,
  name,
  installs,
  source: "data-tools/skills",
  source_type: "github",
  listing_url: `https://skills.example/data-tools/skills/${name}`,
  folder: `${DATA_TOOLS}/${name}`,
}));

/**
 * What sowCanvas takes, plus fields that are patched in afterwards.
 */
interface ImportedSeed extends CanvasSeed, Pick<CanvasRecord, "external_origins" | "source_commit"> {
  readonly installed_by: readonly string[];
}

/**
 * The support reply has an older text and another commit than its folder, 1c88b02 against e41a9d3.
 * The chart picker equals its folder and names no commit, and the first call has no origin at all.
 */
const SKILLS: ImportedSeed[] = [
  {
    id: SUPPORT_REPLY,
    title: "Support reply",
    creator_id: "user_rafael",
    updated_at: "2026-10-20T09:00:00.000Z",
    content: `---
name: Support reply
description: Answers a customer's question.
---

Thank the customer, then answer the question.
`,
    installed_by: ["user_rafael", "user_samuel"],
    // It has changed there since.
    source_commit: "1c88b02",
    external_origins: [
      {
        type: "github_repo_folder",
        origin_url: `https://github.example/${HANDBOOK}/support-reply`,
        origin_label: "northwind/handbook",
      },
    ],
  },
  {
    id: canvasId("skillchartpicker"),
    title: "chart-picker",
    creator_id: "user_grace",
    updated_at: "2026-10-19T14:00:00.000Z",
    content: CHART_PICKER,
    installed_by: ["user_grace"],
    external_origins: [
      {
        type: "skills_sh_listing",
        origin_url: "https://skills.example/data-tools/skills/chart-picker",
        origin_label: "data-tools/skills",
      },
    ],
  },
  {
    id: canvasId("skillfirstcall"),
    title: "First call",
    creator_id: "user_zoe",
    updated_at: "2026-10-16T11:00:00.000Z",
    // Somebody has yet to describe it.
    content: "---\nname: First call\ndescription:\n---\n\nAsk what made them look for something new.\n",
    installed_by: ["user_zoe"],
  },
];

/** Where skills can be imported from, and some that were. */
export function seedSkillSources({ store }: ServiceContext): void {
  for (const folder of FOLDERS) githubFolders(store).put(folder);
  for (const listing of LISTINGS) skillListings(store).put(listing);
  // Takes out what belongs in the patch, so that the rest can go to sowCanvas. A skill without
  // origins gets an empty list.
  for (const { installed_by, external_origins = [], source_commit, ...skill } of SKILLS) {
    sowCanvas(store, { ...skill, type: "skill", grants: [EVERYONE] });
    // Has to follow the sowing, since it changes the record made there. Without a commit the
    // spread adds nothing, so the key is absent and not undefined.
    canvases(store).patch(skill.id, {
      installed_by,
      external_origins,
      ...(source_commit && { source_commit }),
    });
  }
}
