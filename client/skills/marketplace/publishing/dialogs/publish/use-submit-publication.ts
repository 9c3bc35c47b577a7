/*
 * Sends an automation to the Marketplace with its audience and reports the result in a toast. The
 * mutation's own callbacks refresh the publication queries and choose the text, while onSubmitted
 * is attached to the single call and tells the dialog. The wording depends on the returned status
 * and on what was published before.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import type { AgentTemplatePublication } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import type { ListingAudienceEntry } from "../../audience/audience";
import { invalidatePublicationQueries } from "../../invalidate-publication-queries";
import type { Publications } from "../../use-publications";

/** Submits an automation, and says what became of that. */
export function useSubmitPublication(
  { canvas, history, latestApproved }: Publications,
  onSubmitted: () => void,
) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const submission = useApiMutation("post", "/agent_templates/publications", {
    onSuccess({ data }) {
      // Not awaited, so the text below is still worked out from the history as it was before this
      // submission.
      void invalidatePublicationQueries(queryClient);
      // Only an approved listing can be opened; while it awaits review, the toast has no action.
      const listingId = data.status === "approved" ? data.template_canvas_id : null;
      showSuccessToast(submissionText(data, { history, latestApproved }), {
        action: listingId
          ? {
              label: "View in Marketplace",
              onClick: () => void navigate({ to: "/m/$canvasId", params: { canvasId: listingId } }),
            }
          : undefined,
      });
    },
    onError: (error) => showErrorToast(error),
  });
  const submitPublication = (audience: readonly ListingAudienceEntry[], grants_user_access: boolean) => {
    // A second submission during a running one is dropped, and an empty audience sends nothing.
    if (submission.isPending || audience.length === 0) return;
    const body = { source_canvas_id: canvas.id, audience: [...audience], grants_user_access };
    // Called only while the dialog that submits is still there: it closes no later one.
    submission.mutate({ body }, { onSuccess: onSubmitted });
  };
  return { submitPublication, isSubmitting: submission.isPending, isSubmitted: submission.isSuccess };
}

/** @param earlier What the Marketplace had of the automation before. */
export function submissionText(
  { status, template_canvas_id }: AgentTemplatePublication,
  { history, latestApproved }: Pick<Publications, "history" | "latestApproved">,
): string {
  if (status === "approved" && template_canvas_id) {
    return latestApproved ? "Marketplace listing updated" : "Published to Marketplace";
  }
  // Checked before the history, as a live version matters more: with version 3 approved, the text
  // says that version 3 stays live.
  if (latestApproved) {
    return `Update submitted for review. Version ${latestApproved.version} stays live until it's approved.`;
  }
  // Here nothing is approved, but earlier submissions make this a new version and not a first one.
  return history.length > 0
    ? "New Marketplace version submitted for review"
    : "Submitted to Marketplace for review";
}
