/*
 * Hands out a function that asks for confirmation and deletes the group only after a yes. The
 * cached list of groups is changed as soon as the request starts. Once it has succeeded, groups
 * and effective policies are read again, without the success toast waiting for either.
 */
import type { Group } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { refreshGroups } from "@/client/core/queries/refresh-groups";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { invalidateEffectivePolicies } from "@/client/things/restriction/state/effective-policies";

/** Asks before it deletes a group. */
export function useDeleteGroup() {
  const { showDestructiveAlert } = useAlert();
  const { mutate } = useApiMutation("delete", "/groups/{group_id}", {
    showAtOnce: ({ params }) => [
      recordChange(apiQueryKey("get", "/groups"), params.path.group_id, () => null),
    ],
    onSuccess() {
      void refreshGroups();
      void invalidateEffectivePolicies();
      showSuccessToast("Group deleted");
    },
    onError: (error) => void showErrorToast(error),
  });
  // The promise settles once the question is answered, not when the group is gone. A failed
  // deletion therefore reaches the user as a toast and never the caller.
  return async ({ id, name }: Group) => {
    const isConfirmed = await showDestructiveAlert(`Delete "${name}"?`, {
      description: "This removes the group and its membership. It cannot be undone.",
    });
    if (isConfirmed) mutate({ params: { path: { group_id: id } } });
  };
}
