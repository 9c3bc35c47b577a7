import { notFound } from "../contract/service-error";
import { type CanvasRecord, canvases } from "../records/canvases";
import type { Person } from "../records/people";
import { isInstalledFor } from "../records/skills";
import { memberCanvasFor } from "../rights/canvases-and-folders";
import { isMember } from "../rights/levels";
import type { Store } from "../store/store";

/** Lets somebody use a skill that is shared with them, or no longer. An admin's choice for everybody stays. */
export function installFor(store: Store, person: Person, canvasId: string, isInstalled: boolean): void {
  const { id, canvas_type, installed_by = [] } = memberCanvasFor(store, person, canvasId, "viewer", "source");
  if (canvas_type !== "skill") throw notFound("Skill");
  const others = installed_by.filter((userId) => userId !== person.id);
  if (isInstalled === others.length < installed_by.length) return;
  canvases(store).patch(id, { installed_by: isInstalled ? [...others, person.id] : others });
}

/** The skills that somebody uses, as far as they may still open them. */
export function skillsOf(store: Store, person: Person): CanvasRecord[] {
  return canvases(store)
    .list()
    .filter(
      (canvas) =>
        canvas.canvas_type === "skill" && isInstalledFor(person, canvas) && isMember(store, person, canvas),
    );
}

/** Notes that the assistant works by a skill for somebody. */
export function countSkillUse(store: Store, canvasId: string, person: Person): void {
  const skill = canvases(store).get(canvasId);
  if (skill?.canvas_type !== "skill" || !isMember(store, person, skill)) return;
  canvases(store).patch(skill.id, { usage_count: (skill.usage_count ?? 0) + 1 });
}
