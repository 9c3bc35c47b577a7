import type { LocalSkillCandidate } from "@/shared/bridge/payloads/skills";

/** How far a skill of this computer is on its way into the workspace. */
export type LocalSkillImportStatus =
  { readonly kind: "idle" | "importing" | "imported" } | { readonly kind: "failed"; readonly error: string };

export interface LocalSkillImport {
  readonly candidates: readonly LocalSkillCandidate[];
  readonly selectedIds: ReadonlySet<string>;
  /** By the candidates' ids. Those that nothing happened to aren't there. */
  readonly statuses: ReadonlyMap<string, LocalSkillImportStatus>;
}

const IDLE: LocalSkillImportStatus = { kind: "idle" };

export function importStatus({ statuses }: LocalSkillImport, { id }: LocalSkillCandidate) {
  return statuses.get(id) ?? IDLE;
}

/** Those that can be imported now, or once more after a failure. */
export function selectableSkills(state: LocalSkillImport): readonly LocalSkillCandidate[] {
  return state.candidates.filter((candidate) =>
    ["idle", "failed"].includes(importStatus(state, candidate).kind),
  );
}

export function selectedSkills(state: LocalSkillImport): readonly LocalSkillCandidate[] {
  return selectableSkills(state).filter(({ id }) => state.selectedIds.has(id));
}

/** How the scan's imports went so far, as long as some have failed. */
export function importSummary({ statuses }: LocalSkillImport): string | undefined {
  const kinds = [...statuses.values()].map(({ kind }) => kind);
  const failed = kinds.filter((kind) => kind === "failed").length;
  if (failed === 0) return undefined;
  return describeFailures(kinds.filter((kind) => kind === "imported").length, failed);
}

export function describeFailures(imported: number, failed: number): string {
  return imported > 0 ? `${imported} imported, ${failed} failed` : "Import failed";
}
