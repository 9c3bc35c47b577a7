import { builtinSkills } from "../records/builtin-skills";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { skillFields, skillText } from "../records/skills";
import type { Store } from "../store/store";
import { skillsOf } from "./installed-skills";

/** A skill that the assistant may take up by itself. */
export interface UsableSkill {
  readonly name: string;
  /** Tells when it helps. */
  readonly description: string;
  readonly text: string;
  /** Its canvas holds its files, or it comes with the service and has them itself. */
  readonly source: { readonly canvas: CanvasRecord } | { readonly files: Readonly<Record<string, string>> };
}

/** What somebody has installed before what comes with the service. Nobody could choose one that isn't described. */
export function usableSkills(store: Store, person: Person): UsableSkill[] {
  const installed = skillsOf(store, person).flatMap((canvas): UsableSkill[] => {
    const { description } = skillFields(canvas);
    if (!canvas.title || typeof description !== "string" || !description.trim()) return [];
    return [{ name: canvas.title, description, text: skillText(canvas), source: { canvas } }];
  });
  const builtIn = builtinSkills.map(({ name, description = "", text, files }) => {
    return { name, description, text, source: { files } };
  });
  return [...installed, ...builtIn];
}
