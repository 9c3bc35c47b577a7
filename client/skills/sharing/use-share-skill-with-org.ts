import { useQueryClient } from "@tanstack/react-query";
import type { Canvas, CanvasPermission } from "@/api/types";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { syncCanvasCaches } from "@/client/library/cache/sync-canvas-caches";
import { findOrganizationGrant, makeGrant } from "@/client/things/sharing/model/grants";
import { useSaveCanvasPermissions } from "@/client/things/sharing/model/save-canvas-permissions";

/** Lets everybody in the organisation read and install a skill. Whoever had access keeps it. */
export function useShareSkillWithOrg(skill: Canvas) {
  const queryClient = useQueryClient();
  const { mutateAsync } = useSaveCanvasPermissions(skill.id);
  const { isRunning, run } = useOneAtATime();
  return {
    isSharing: isRunning,
    shareWithOrg: () =>
      run(async () => {
        try {
          const saved = await mutateAsync({
            applyTo: withOrganization,
            notify: false,
            sendsInvitation: () => false,
          });
          syncCanvasCaches(queryClient, skill, saved);
          toastSuccess("Shared with your organization");
        } catch {
          // The mutation has told the user why.
        }
      }),
  };
}

/** The card may be old: what somebody else has given the organisation by now stays as it is. */
function withOrganization(list: readonly CanvasPermission[]): readonly CanvasPermission[] {
  if (findOrganizationGrant(list)) return list;
  return [makeGrant({ grantee_type: "organization", permission_level: "viewer" }), ...list];
}
