import type { Canvas, SkillSyncStatus } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { isSyncedSkill } from "@/client/things/skill/skill-source";

/** Sources change seldom, and each question is one request a card. */
const STATUS_STALE_MS = 300_000;

export interface SkillSyncState {
  /** Only skills from a folder on GitHub are compared with their source. */
  readonly enabled: boolean;
  readonly status: SkillSyncStatus | undefined;
  readonly isLoading: boolean;
  readonly isError: boolean;
  readonly updateAvailable: boolean;
  /** The request's parameters, under which its answer is cached. */
  readonly syncStatusInit: { readonly params: { readonly path: { readonly canvas_id: string } } };
}

/** Whether the source of a skill has a newer version. */
export function useSkillSyncStatus(skill: Canvas): SkillSyncState {
  const enabled = isSyncedSkill(skill);
  const syncStatusInit = { params: { path: { canvas_id: skill.id } } };
  const { data, isLoading, isError } = useApiQuery("get", "/skills/{canvas_id}/sync", syncStatusInit, {
    enabled,
    staleTime: STATUS_STALE_MS,
  });
  const status = data?.data;
  return {
    enabled,
    status,
    isLoading,
    isError,
    updateAvailable: Boolean(status?.is_syncable && status.update_available),
    syncStatusInit,
  };
}
