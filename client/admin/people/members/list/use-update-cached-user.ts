import { useQueryClient } from "@tanstack/react-query";
import type { User } from "@/api/types";
import { recordChange } from "@/client/core/api/cache-changes";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { userByIdKey } from "@/client/core/queries/users";

/** Puts a changed person into every list of people that was read already, and wherever else they are shown. */
export function useUpdateCachedUser(): (user: User) => void {
  const queryClient = useQueryClient();
  return (user) => {
    const { answers, update } = recordChange(apiQueryKey("get", "/users"), user.id, () => user);
    queryClient.setQueriesData(answers, (answer) => answer && update(answer));
    queryClient.setQueryData<User | null>(userByIdKey(user.id), (known) => known && user);
    const params = { path: { user_id: user.id } };
    void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/users/{user_id}", { params }) });
  };
}
