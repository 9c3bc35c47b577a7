/*
 * Sends a canvas and its chosen audience to the publications endpoint and tells the outcome in a
 * toast. A submission goes through a one-at-a-time runner, which starts the mutation. On success
 * the mutation refreshes the publication queries and shows the toast, and the caller's callback
 * follows from the options of that single call. The returned flags have two sources: the runner
 * for what is under way, the mutation for what has succeeded.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "@tanstack/react-router";
import { useApiMutation } from "@/client/core/api/queries";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";
import type { ListingAudienceEntry } from "@/client/things/publication/audience/audience";
import { invalidatePublicationQueries } from "@/client/things/publication/invalidate-publication-queries";
import type { Publications } from "@/client/things/publication/use-publications";
import { submissionText } from "./submission-text";

/** Submits an automation, and says what became of that. */
export function useSubmitPublication(
  { canvas, history, latestApproved }: Publications,
  onSubmitted: () => void,
) {
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const { isRunning, run } = useOneAtATime({ endsWithSuccess: true });
  const submission = useApiMutation("post", "/agent_templates/publications", {
    onSuccess({ data }) {
      void invalidatePublicationQueries(queryClient);
      // Only an approved submission has a listing to open; any other status gives null, and the
      // toast comes without its button.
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
  });
  const submitPublication = (audience: readonly ListingAudienceEntry[], grants_user_access: boolean) => {
    // An empty audience ends here, so no request goes out and neither flag changes.
    if (audience.length === 0) return;
    const body = { source_canvas_id: canvas.id, audience: [...audience], grants_user_access };
    // Called only while the dialog that submits is still there: it closes no later one.
    void run(() => submission.mutateAsync({ body }, { onSuccess: onSubmitted }));
  };
  return { submitPublication, isSubmitting: isRunning, isSubmitted: submission.isSuccess };
}
