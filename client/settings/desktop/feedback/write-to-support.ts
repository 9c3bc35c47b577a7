import { SUPPORT_EMAIL } from "@/client/core/links/support-addresses";
import type { FeedbackDialogOptions } from "@/client/core/ui/feedback-dialog";

/** Opens the person's mail program: the service takes feedback from signed-in people only. */
export function writeToSupport({
  title = "Feedback",
  initialFeedback = "",
}: FeedbackDialogOptions = {}): void {
  const fields = new URLSearchParams({ subject: title, body: initialFeedback });
  // Mail programs take a plus sign literally.
  window.open(`mailto:${SUPPORT_EMAIL}?${fields.toString().replaceAll("+", "%20")}`);
}
