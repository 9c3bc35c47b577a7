import { parse } from "yaml";
import type { Canvas } from "@/api/types";
import type { CanvasRecord } from "./canvases";
import type { Person } from "./people";
import { skillFrontmatterErrors } from "./skill-frontmatter";

const FRONTMATTER = /^---\r?\n([\s\S]*?)\r?\n---/;

export function isInstalledFor(person: Person, { installed_by = [] }: CanvasRecord): boolean {
  return installed_by.includes(person.id);
}

/** What an answer says of a skill beside its text. */
export function skillAnswer(
  person: Person,
  canvas: CanvasRecord,
): Pick<Canvas, "installed" | "frontmatter" | "frontmatter_errors"> | undefined {
  if (canvas.canvas_type !== "skill") return undefined;
  const fields = skillFields(canvas);
  const description = typeof fields.description === "string" ? fields.description : "";
  return {
    installed: isInstalledFor(person, canvas),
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
  try {
    return { ...parse(content.match(FRONTMATTER)?.[1] ?? "", { maxAliasCount: 0 }) };
  } catch {
    return {};
  }
}
