/*
 * Shows the error state at page size and at section size, inside its own provider for the feedback
 * dialog. Whatever asks that context for feedback here gets an alert with the prepared text
 * instead of the app's real form.
 */
import { useState } from "react";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { Specimen } from "@/client/gallery/specimen";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { useAlert } from "@/client/kit/overlays/global-alert";

/**
 * Shaped like a refusal from the service, with a readable detail, a conflict status and a request
 * id.
 */
const refusal = {
  detail: "The folder “Hiring” is locked by its owner",
  status_code: 409,
  request_id: "req_01h455vb4pex5vsknk084sn02q",
};

function Failures() {
  const { showAlert } = useAlert();
  const [isRetrying, setIsRetrying] = useState(false);
  // Options may be missing altogether, in which case the alert is titled "Feedback" and has an
  // empty body. The pre element keeps the line breaks of the prepared text.
  const feedbackDialog = {
    openFeedbackDialog: (options: { title?: string; initialFeedback?: string } = {}) =>
      void showAlert(options.title ?? "Feedback", {
        content: <pre className="whitespace-pre-wrap text-left text-xs">{options.initialFeedback}</pre>,
      }),
    closeFeedbackDialog: () => {},
  };
  return (
    <FeedbackDialogContext value={feedbackDialog}>
      <Specimen title="In place of a page" className="block">
        <ErrorState
          error={refusal}
          showHomeLink
          isRetrying={isRetrying}
          onRetry={() => {
            // Retrying shows for a second and a half, then the same error is back, since nothing
            // is really requested.
            setIsRetrying(true);
            setTimeout(() => setIsRetrying(false), 1500);
          }}
        />
      </Specimen>
      <Specimen title="In place of a section" className="block">
        <ErrorState
          title="Your channels didn't load"
          subMessage="Try again in a moment."
          onRetry={() => {}}
        />
      </Specimen>
    </FeedbackDialogContext>
  );
}

export default { title: "Failures", view: Failures };
