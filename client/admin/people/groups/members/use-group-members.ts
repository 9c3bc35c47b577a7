/*
 * Reads the members of one group page by page, and adds or removes people. Both changes are
 * written into the cached list before the server answers, under a key that names the group but not
 * the page size. After a success the memberships are read again, so the server's list replaces the
 * assumed one; a failure shows a toast.
 */
import type { Group, PageInfo, User } from "@/api/types";
import { refreshMemberships } from "@/client/admin/people/groups/refresh-memberships";
import { type CacheChange, recordChange } from "@/client/core/api/cache-changes";
import { useApiInfiniteQuery, useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";

const PAGE_SIZE = 50;

/** Who belongs to a group. While that is read, the few people whom its row shows stand there. */
export function useGroupMembers({ id, member_preview: preview }: Group, isOpen: boolean) {
  // The preview claims to have no next page, so nothing further is requested while it stands in. A
  // group without a preview has no placeholder at all.
  const query = useApiInfiniteQuery(
    "get",
    "/groups/{group_id}/members",
    { params: { path: { group_id: id }, query: { size: PAGE_SIZE } } },
    {
      enabled: isOpen,
      placeholderData: preview && {
        pages: [{ data: preview, page_info: { has_next_page: false, end_cursor: null } }],
        pageParams: [null],
      },
    },
  );
  // Undefined means that nothing can be shown yet, an empty array that the group has no members.
  // GroupMembers draws a spinner or an error for the one and a message for the other.
  return { query, members: query.data?.pages.flatMap(({ data }) => data) };
}

/** Takes people into a group and out of it, which shows at once. */
export function useChangeGroupMembers(groupId: string, candidates: readonly User[]) {
  const listKey = apiQueryKey("get", "/groups/{group_id}/members", {
    params: { path: { group_id: groupId } },
  });
  const onError = (error: unknown) => void showErrorToast(error);
  const addition = useApiMutation("post", "/groups/{group_id}/members", {
    showAtOnce({ body }) {
      // Somebody who is no longer among the candidates can't be drawn in advance and appears when
      // the list is read again.
      const user = candidates.find(({ id }) => id === body.user_id);
      return user ? [additionTo(listKey, user)] : [];
    },
    onSuccess: () => void refreshMemberships(),
    onError,
  });
  const removal = useApiMutation("delete", "/groups/{group_id}/members/{user_id}", {
    showAtOnce: ({ params }) => [recordChange(listKey, params.path.user_id, () => null)],
    onSuccess() {
      void refreshMemberships();
      showSuccessToast("Member removed");
    },
    onError,
  });
  return {
    // Returns a promise that rejects on failure, which lets the caller restore its search text.
    // Removal has nothing to restore and leaves failures to onError.
    add: (userId: string) =>
      addition.mutateAsync({ params: { path: { group_id: groupId } }, body: { user_id: userId } }),
    remove: (userId: string) => removal.mutate({ params: { path: { group_id: groupId, user_id: userId } } }),
  };
}

interface MemberPages {
  readonly pages: readonly { readonly data: readonly User[]; readonly page_info: PageInfo }[];
}

/** Who is new stands at the end, as soon as that has been read. */
function additionTo(queryKey: CacheChange["answers"]["queryKey"], user: User): CacheChange {
  return {
    answers: { queryKey },
    update(answer) {
      const { pages, ...rest } = answer as MemberPages;
      // Somebody listed already isn't added twice. If more pages follow, the end of the list isn't
      // loaded, so the answer stays as it is: with 50 of 120 members read nothing changes, with
      // all 30 read the new person becomes the 31st.
      const isListed = pages.some(({ data }) => data.some(({ id }) => id === user.id));
      if (isListed || pages.at(-1)?.page_info.has_next_page) return answer;
      const last = pages.length - 1;
      return {
        ...rest,
        pages: pages.map((page, index) => (index === last ? { ...page, data: [...page.data, user] } : page)),
      };
    },
  };
}
