import type { FeedbackDialog } from "@/client/core/ui/feedback-dialog";
import { SUPPORT_EMAIL } from "@/client/shell/session/support-addresses";

/** Where the window has no dialog for it, feedback is written as a letter. */
export const mailSupport: FeedbackDialog = {
  openFeedbackDialog({ title = "Feedback", initialFeedback = "" } = {}) {
    const fields = new URLSearchParams({ subject: title, body: initialFeedback });
    // Mail programs take a plus sign literally.
    window.open(`mailto:${SUPPORT_EMAIL}?${fields.toString().replaceAll("+", "%20")}`);
  },
  closeFeedbackDialog() {},
};
