import { useQueryClient } from "@tanstack/react-query";
import type { AgentTemplatePublication } from "@/api/types";
import { getErrorStatusCode } from "@/client/core/api/api-error";
import { apiQueryOptions, useApiMutation } from "@/client/core/api/queries";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { showInfoToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { invalidateReviewQueries } from "./invalidate-review-queries";

export type ReviewDecision = "approve" | "reject";

interface DecisionOptions {
  readonly onDecided: () => void;
  /** It was decided on, taken back or replaced in the meantime. */
  readonly onStale: () => void;
}

/** Sends a decision, and says what became of it. */
export function useReviewDecision({ id }: AgentTemplatePublication, { onDecided, onStale }: DecisionOptions) {
  const queryClient = useQueryClient();
  const path = { publication_id: id };
  // A second decision's refusal would read as if somebody else had decided.
  const { isRunning, run } = useOneAtATime();
  const { mutateAsync: approve } = useApiMutation(
    "post",
    "/agent_templates/publications/{publication_id}/approve",
  );
  const { mutateAsync: reject } = useApiMutation(
    "post",
    "/agent_templates/publications/{publication_id}/reject",
  );
  const send = (decision: ReviewDecision, reason: string) =>
    decision === "reject"
      ? reject({ params: { path }, body: { reason } })
      : approve({ params: { path }, body: reason ? { reason } : null });
  return {
    isDeciding: isRunning,
    decide: (decision: ReviewDecision, reason: string) =>
      run(async () => {
        try {
          const answer = await send(decision, reason);
          // At once, so that nobody can decide a second time while everything else is read again.
          const { queryKey } = apiQueryOptions("get", "/agent_templates/publications/{publication_id}", {
            params: { path },
          });
          queryClient.setQueryData(queryKey, answer);
        } catch (error) {
          if (getErrorStatusCode(error) !== 409) throw error;
          showInfoToast("This publication changed and is no longer awaiting this decision.");
          void invalidateReviewQueries(queryClient);
          return onStale();
        }
        void invalidateReviewQueries(queryClient);
        showSuccessToast(decision === "reject" ? "Publication rejected" : "Publication approved");
        onDecided();
      }),
  };
}
