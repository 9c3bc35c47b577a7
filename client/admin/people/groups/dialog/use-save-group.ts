import type { Group, GroupCreate } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { refreshGroups } from "@/client/core/queries/refresh-groups";
import { onlyTyped } from "@/client/core/ui/only-typed";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";
import type { GroupIconChoice } from "./group-icon-button";

type GroupTexts = Pick<GroupCreate, "name" | "description">;

/** Creates a group, or changes one, and closes the form over the new list. */
export function useSaveGroup(group: Group | undefined, onSaved: () => void) {
  const { mutateAsync: create } = useApiMutation("post", "/groups");
  const { mutateAsync: change } = useApiMutation("patch", "/groups/{group_id}");
  const { isRunning, run } = useOneAtATime({ endsWithSuccess: true });
  return {
    isSaving: isRunning,
    /** Without an icon the group keeps its own. */
    save: (texts: GroupTexts, typed: Partial<GroupTexts>, icon: GroupIconChoice | undefined) =>
      run(async () => {
        const iconFields = icon && { icon: icon.icon, icon_file_id: icon.iconFileId };
        if (group) {
          // The directory alone decides what its groups are called.
          const body = { ...(group.source !== "scim" && onlyTyped(texts, typed)), ...iconFields };
          await change({ params: { path: { group_id: group.id } }, body });
        } else {
          await create({ body: { ...texts, ...iconFields } });
        }
        await refreshGroups();
        showSuccessToast(group ? "Group updated" : "Group created");
        onSaved();
      }),
  };
}
