import { YAMLException } from "js-yaml";
import type { Canvas } from "@/api/types";
import { readYamlRecord } from "@/shared/document/markdown/record-yaml";
import type { CanvasRecord } from "./canvases";
import type { Person } from "./people";
import { skillFrontmatterErrors } from "./skill-frontmatter";

const FRONTMATTER = /^---\r?\n([\s\S]*?)\r?\n---/;

/** Every list of skills reads what they say of themselves, and nobody else is answered meanwhile. */
const LONGEST_FRONTMATTER = 10_000;

/** Whether somebody uses a skill, by their own choice or by an admin's. */
export function isInstalledFor(person: Person, canvas: CanvasRecord): boolean {
  return canvas.force_installed === true || hasInstalled(person, canvas);
}

function hasInstalled(person: Person, { installed_by = [] }: CanvasRecord): boolean {
  return installed_by.includes(person.id);
}

/** What an answer says of a skill beside its text. */
export function skillAnswer(person: Person, canvas: CanvasRecord): Partial<Canvas> | undefined {
  if (canvas.canvas_type !== "skill") return undefined;
  const { installed_by = [] } = canvas;
  const fields = skillFields(canvas);
  const description = typeof fields.description === "string" ? fields.description : "";
  return {
    installed: hasInstalled(person, canvas),
    force_installed: canvas.force_installed ?? false,
    usage_count: canvas.usage_count ?? 0,
    install_count: installed_by.length,
    installer_user_ids: [...installed_by],
    frontmatter: { type: "skill", fields: { description } },
    frontmatter_errors: skillFrontmatterErrors(fields),
  };
}

/** What the assistant is told by a skill: its text without what describes it. */
export function skillText({ content }: CanvasRecord): string {
  return content.replace(FRONTMATTER, "").trim();
}

/** What the skill's own text says of it, also while somebody is still writing it. */
export function skillFields({ content }: Pick<CanvasRecord, "content">): Record<string, unknown> {
  return readFrontmatter(content).fields ?? {};
}

interface ReadFrontmatter {
  readonly fields?: Record<string, unknown>;
  /** Why what stands there can't be read. */
  readonly error?: string;
}

export function readFrontmatter(content: string): ReadFrontmatter {
  const [, written] = content.match(FRONTMATTER) ?? [];
  if (written === undefined) return {};
  if (written.length > LONGEST_FRONTMATTER) return { error: "it is too long" };
  try {
    const fields = readYamlRecord(written);
    return fields ? { fields } : { error: "it holds no fields" };
  } catch (error) {
    // The rest of its message shows the place in the text.
    return { error: error instanceof YAMLException ? error.reason : String(error) };
  }
}
