/*
 * Shows how a skill compares with its source and lets an editor bring in the newer version.
 * `SkillUpdateIndicator` asks for the status and mounts `SkillSyncControl` only while there is an
 * update; the control can equally be given a status by another caller. Its button opens a dialog,
 * whose confirmation posts the sync, closes the dialog and then refreshes the cached lists and the
 * status.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { getErrorMessage } from "@/client/core/api/api-error";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { Button } from "@/client/kit/buttons/button";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { Spinner } from "@/client/kit/feedback/spinner";
import { toastError, toastSuccess } from "@/client/kit/feedback/toasts";
import { refreshSkillLists } from "@/client/things/skill/refresh-skill-lists";
import { formatSkillName } from "@/client/things/skill/skill-name";
import { SkillSyncDialog } from "./skill-sync-dialog";
import { SkillSyncStatusDot } from "./skill-sync-status-dot";
import { type SkillSyncState, useSkillSyncStatus } from "./use-skill-sync-status";

/** Says that a skill's source has a newer version, and nothing otherwise. */
export function SkillUpdateIndicator({ skill }: { readonly skill: Canvas }) {
  const syncStatus = useSkillSyncStatus(skill);
  return syncStatus.updateAvailable ? <SkillSyncControl canvas={skill} syncStatus={syncStatus} /> : null;
}

interface SkillSyncControlProps {
  readonly canvas: Canvas;
  readonly syncStatus: SkillSyncState;
}

/** How a skill stands to its source. Whoever may edit it can bring it up to date. */
export function SkillSyncControl({ canvas, syncStatus }: SkillSyncControlProps) {
  // Both hooks stand above the `enabled` check, because an early return must not change which
  // hooks run.
  const [isAsking, setIsAsking] = useState(false);
  const { sync, isSyncing } = useSyncSkill(canvas, syncStatus);
  if (!syncStatus.enabled) return null;
  const { status, updateAvailable } = syncStatus;
  // Without edit rights the mark still shows, but neither button nor dialog. The dialog depends on
  // this alone and not on `isSyncing`, so it stays mounted during the sync and can show its
  // progress.
  const canUpdate = updateAvailable && canEditCanvas(canvas);
  return (
    <>
      {isSyncing ? <Spinner /> : <SyncMark syncStatus={syncStatus} />}
      {canUpdate && !isSyncing && (
        <Button
          variant="outline"
          size="xxs"
          analyticsId="skill-sync-update"
          analyticsCategory="skills"
          onClick={() => setIsAsking(true)}
        >
          Update
        </Button>
      )}
      {canUpdate && (
        <SkillSyncDialog
          open={isAsking}
          onOpenChange={setIsAsking}
          skillTitle={formatSkillName(canvas.title || "this skill")}
          sourceType={status?.source_type}
          sourceUrl={status?.source_url}
          isSyncing={isSyncing}
          onConfirm={() => void sync(() => setIsAsking(false))}
        />
      )}
    </>
  );
}

function SyncMark({
  syncStatus: { status, isError, updateAvailable },
}: Pick<SkillSyncControlProps, "syncStatus">) {
  // Tested before the missing status: a first request that fails leaves no status either, and
  // would otherwise read as still checking.
  if (isError) return null;
  if (!status)
    return <SkillSyncStatusDot className="bg-muted-foreground/40" tooltip="Checking for updates…" />;
  // `updateAvailable` is false for these too, so without this line they would get the dot for up
  // to date.
  if (!status.is_syncable) return null;
  return updateAvailable ? (
    <SkillSyncStatusDot className="bg-warning" tooltip="An update is available for this skill." />
  ) : (
    <SkillSyncStatusDot className="bg-success" tooltip="This skill is up to date." />
  );
}

function useSyncSkill(skill: Canvas, { syncStatusInit }: SkillSyncState) {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("post", "/skills/{canvas_id}/sync");
  const { isRunning, run } = useOneAtATime();
  const refresh = async () => {
    // Has to be built from the parameters the status was asked with, or the invalidation would
    // miss that cache entry.
    const queryKey = apiQueryKey("get", "/skills/{canvas_id}/sync", syncStatusInit);
    try {
      // By default `invalidateQueries` swallows failed refetches; `throwOnError` lets them reach
      // the catch below.
      await Promise.all([
        refreshSkillLists(queryClient),
        queryClient.invalidateQueries({ queryKey }, { throwOnError: true }),
      ]);
    } catch (error) {
      // The sync itself has succeeded by now, so stale lists are only logged and not shown as a
      // failure.
      appBridge.logger.warn("Failed to refresh skill caches after sync", { error });
    }
  };
  return {
    isSyncing: isRunning,
    /** @param onSynced Not called when it fails: the question stays, to try again. */
    sync: (onSynced: () => void) =>
      run(async () => {
        try {
          await mutateAsync({ params: { path: { canvas_id: skill.id } } });
        } catch (error) {
          // It may quote the source, which anybody may have written.
          toastError(getErrorMessage(error));
          // Skips the callback, the success toast and the refresh.
          return;
        }
        onSynced();
        toastSuccess("Skill synced");
        // Not awaited, so a slow refetch doesn't prolong the run.
        void refresh();
      }),
  };
}
