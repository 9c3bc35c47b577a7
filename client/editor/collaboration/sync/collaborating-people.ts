import type { CanvasCollaborator } from "@/client/editor/collaboration/carets/use-canvas-collaborators";

/** One entry a person, however many windows they have open, in the order of their names. */
export function collaboratingPeople(
  collaborators: readonly CanvasCollaborator[],
  leftOutUserId: string | null | undefined,
): readonly CanvasCollaborator[] {
  const people = new Map<string, CanvasCollaborator>();
  for (const collaborator of collaborators) {
    if (collaborator.id === leftOutUserId) continue;
    const known = people.get(collaborator.id);
    const isRunningAgent = Boolean(known?.isRunningAgent || collaborator.isRunningAgent);
    people.set(collaborator.id, { ...(known ?? collaborator), isRunningAgent });
  }
  return [...people.values()].sort((one, other) => one.name.localeCompare(other.name));
}
