import { parse } from "yaml";
import type { Canvas } from "@/api/types";
import type { CanvasRecord } from "./canvases";
import type { Person } from "./people";

const FRONTMATTER = /^---\r?\n([\s\S]*?)\r?\n---/;

export function isInstalledFor(person: Person, { installed_by = [] }: CanvasRecord): boolean {
  return installed_by.includes(person.id);
}

/** What an answer says of a skill beside its text. */
export function skillAnswer(
  person: Person,
  canvas: CanvasRecord,
): Pick<Canvas, "installed" | "frontmatter"> | undefined {
  if (canvas.canvas_type !== "skill") return undefined;
  return {
    installed: isInstalledFor(person, canvas),
    frontmatter: { type: "skill", fields: { description: describeSkill(canvas) } },
  };
}

/** What the skill's own text says of it, also while somebody is still writing it. */
function describeSkill({ content }: CanvasRecord): string {
  try {
    const fields = parse(content.match(FRONTMATTER)?.[1] ?? "", { maxAliasCount: 0 });
    return typeof fields?.description === "string" ? fields.description : "";
  } catch {
    return "";
  }
}
