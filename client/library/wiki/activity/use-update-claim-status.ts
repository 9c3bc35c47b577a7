import { useQueryClient } from "@tanstack/react-query";
import type { WikiClaimStatus } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

interface ClaimStatusChange {
  readonly canvasId: string;
  readonly claimSlug: string;
  readonly status: WikiClaimStatus;
}

/** Resolves to the status that was stored. */
export type UpdateClaimStatus = (change: ClaimStatusChange) => Promise<WikiClaimStatus>;

/** Contests and restores claims in their pages; the wiki's first page is read anew before that counts as done. */
export function useUpdateClaimStatus(): UpdateClaimStatus {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("patch", "/wiki/claims/{canvas_id}/{claim_slug}", {
    onSuccess: () => queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/wiki/landing") }),
  });
  return async ({ canvasId, claimSlug, status }) => {
    const params = { path: { canvas_id: canvasId, claim_slug: claimSlug } };
    const { data } = await mutateAsync({ params, body: { status } });
    return data.status;
  };
}
