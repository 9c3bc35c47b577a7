import type { PermissionLevel } from "@/api/types";
import { useSession } from "@/client/core/session/session";
import { useAlert } from "@/client/kit/overlays/global-alert";

/**
 * Asks before somebody takes away what they may do themselves. Answers whether the change may go ahead.
 * @param entityLabel What is shared, inside a sentence: "canvas".
 */
export function useConfirmGrantChange(entityLabel: string) {
  const { user } = useSession();
  const { showConfirmAlert, showDestructiveAlert } = useAlert();

  return async (
    userId: string,
    level: PermissionLevel | undefined,
    newLevel: PermissionLevel | null,
  ): Promise<boolean> => {
    if (userId !== user?.id) return true;
    if (newLevel === null) {
      return showDestructiveAlert(`Remove yourself from this ${entityLabel}?`, {
        description: `You may lose access to this ${entityLabel} and will need someone to share it with you again.`,
        confirmLabel: "Remove",
      });
    }
    if (newLevel !== "viewer" || level === "viewer") return true;
    return showConfirmAlert("Change your access to viewer?", {
      description: `You may lose edit access to this ${entityLabel} and will need someone to change it back for you.`,
      confirmLabel: "Change",
    });
  };
}
