import { useRef } from "react";
import type { Group, GroupCreate } from "@/api/types";
import { refreshGroups } from "@/client/admin/people/groups/refresh-groups";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import type { GroupIconChoice } from "./group-icon-button";

/** Creates a group, or changes one, and closes the form over the new list. */
export function useSaveGroup(group: Group | undefined, onSaved: () => void) {
  /** Until a refusal. The dialog takes a moment to close, in which a second Enter would make a second group. */
  const isSent = useRef(false);
  const onError = (error: unknown) => {
    isSent.current = false;
    showErrorToast(error);
  };
  const finish = async (text: string) => {
    await refreshGroups();
    showSuccessToast(text);
    onSaved();
  };
  const creation = useApiMutation("post", "/groups", { onError, onSuccess: () => finish("Group created") });
  const change = useApiMutation("patch", "/groups/{group_id}", {
    onError,
    onSuccess: () => finish("Group updated"),
  });
  return {
    isSaving: creation.isPending || change.isPending,
    /** Without an icon the group keeps its own. */
    save(details: Pick<GroupCreate, "name" | "description">, icon: GroupIconChoice | undefined) {
      if (isSent.current) return;
      isSent.current = true;
      const iconFields = icon && { icon: icon.icon, icon_file_id: icon.iconFileId };
      if (!group) return creation.mutate({ body: { ...details, ...iconFields } });
      // The directory alone decides what its groups are called.
      const body = { ...(group.source !== "scim" && details), ...iconFields };
      change.mutate({ params: { path: { group_id: group.id } }, body });
    },
  };
}
