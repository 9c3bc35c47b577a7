import { useQueryClient } from "@tanstack/react-query";
import { useRef } from "react";
import type { AgentTemplatePublication } from "@/api/types";
import { getErrorStatusCode, type RequestFailure } from "@/client/core/api/api-error";
import { apiQueryOptions, useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showInfoToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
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
  /** A second click may come before the button is drawn as disabled: its refusal would read as if somebody else had decided. */
  const isSent = useRef(false);
  const onSettled = () => {
    isSent.current = false;
  };
  const finish = (answer: { readonly data: AgentTemplatePublication }, text: string) => {
    // At once, so that nobody can decide a second time while everything else is read again.
    const { queryKey } = apiQueryOptions("get", "/agent_templates/publications/{publication_id}", {
      params: { path },
    });
    queryClient.setQueryData(queryKey, answer);
    void invalidateReviewQueries(queryClient);
    showSuccessToast(text);
    onDecided();
  };
  const onError = (error: RequestFailure) => {
    if (getErrorStatusCode(error) !== 409) {
      showErrorToast(error);
      return;
    }
    showInfoToast("This publication changed and is no longer awaiting this decision.");
    void invalidateReviewQueries(queryClient);
    onStale();
  };
  const approval = useApiMutation("post", "/agent_templates/publications/{publication_id}/approve", {
    onSuccess: (answer) => finish(answer, "Publication approved"),
    onError,
    onSettled,
  });
  const rejection = useApiMutation("post", "/agent_templates/publications/{publication_id}/reject", {
    onSuccess: (answer) => finish(answer, "Publication rejected"),
    onError,
    onSettled,
  });
  return {
    isDeciding: approval.isPending || rejection.isPending,
    decide(decision: ReviewDecision, reason: string) {
      if (isSent.current) return;
      isSent.current = true;
      if (decision === "reject") rejection.mutate({ params: { path }, body: { reason } });
      else approval.mutate({ params: { path }, body: reason ? { reason } : null });
    },
  };
}
