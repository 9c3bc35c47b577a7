/*
 * Sends a partial change of one member and carries it into the cached lists, first as a guess from
 * the request and then from the answer. Failures end in an error toast.
 */
import type { User, UserUpdate } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useUpdateCachedUser } from "./use-update-cached-user";

/** Changes a colleague. The lists show it at once. */
export function useChangeMember(member: User, { onSuccess }: { readonly onSuccess?: () => void } = {}) {
  const updateCachedUser = useUpdateCachedUser();
  const { mutate, isPending } = useApiMutation("patch", "/users/{user_id}", {
    // One after another: of two answers the later one must hold both changes.
    scope: { id: `member-${member.id}` },
    // The order of the spreads matters: the request lies over the cached user, and the answer,
    // once there is one, over both.
    showAtOnce: ({ body }, answer) => [
      recordChange(apiQueryKey("get", "/users"), member.id, (user) => ({
        ...user,
        ...body,
        ...answer?.data,
      })),
    ],
    // The caches are brought up to date before the caller is told, so a dialog closes over a
    // current list.
    onSuccess({ data }) {
      updateCachedUser(data);
      onSuccess?.();
    },
    onError: (error) => void showErrorToast(error),
  });
  return {
    change: (body: UserUpdate) => mutate({ params: { path: { user_id: member.id } }, body }),
    isPending,
  };
}
