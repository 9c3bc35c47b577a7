/*
 * Sows four skills that were written within the workspace. Each row is split in three: description
 * and text are put together into the content with its frontmatter, the installations are patched
 * in afterwards, and the rest goes to sowCanvas as it is. Everyone is granted each of them.
 */
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { type CanvasSeed, canvasId, EVERYONE, sowCanvas } from "./canvas-seed";

/**
 * Description and text are kept apart here and become one content only when sown.
 */
interface SkillSeed extends Pick<CanvasSeed, "id" | "title" | "creator_id"> {
  readonly description: string;
  readonly text: string;
  readonly installed_by: readonly string[];
}

/**
 * The catalogue seed sets usage counts for the first two by the same id names. The last is
 * installed by nobody.
 */
const SKILLS: SkillSeed[] = [
  {
    id: canvasId("skillrelease"),
    title: "Release notes",
    creator_id: "user_ben",
    description: "Turns a list of changes into notes that customers read.",
    text: "Group the changes by what people can do now. Leave out what nobody sees.",
    installed_by: ["user_ana", "user_ben"],
  },
  {
    id: canvasId("skillinterview"),
    title: "Interview guide",
    creator_id: "user_leila",
    description: "Writes open questions for a talk of half an hour.",
    text: "Begin with what the person did last, not with what they would like.",
    installed_by: ["user_ana", "user_leila"],
  },
  {
    id: canvasId("skillincident"),
    title: "Incident review",
    creator_id: "user_noah",
    description: "Tells what happened in order, without blame.",
    text: "One line for each event, with its time. Then what helped, then what was missing.",
    installed_by: ["user_noah"],
  },
  {
    id: canvasId("skilltone"),
    title: "Tone of voice",
    creator_id: "user_freya",
    description: "Brings a text into the words that Northwind uses.",
    text: "We say *team*, not *account*. We promise dates only when they are in the launch plan.",
    installed_by: [],
  },
];

export function seedSkills({ store }: ServiceContext): void {
  for (const { description, text, installed_by, ...skill } of SKILLS) {
    // The title serves as the name in the frontmatter. Neither it nor the description is quoted,
    // so a colon followed by a space would break the YAML.
    const content = `---\nname: ${skill.title}\ndescription: ${description}\n---\n\n${text}\n`;
    // The const assertion keeps the type as the literal "skill", where a plain string would be too
    // wide.
    const sown = { ...skill, content, type: "skill", updated_at: "2026-12-15T10:00:00.000Z" } as const;
    sowCanvas(store, { ...sown, grants: [EVERYONE] });
    canvases(store).patch(skill.id, { installed_by });
  }
}
