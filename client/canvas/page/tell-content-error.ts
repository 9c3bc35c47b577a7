import { reportException } from "@/client/core/crash-reports/crash-reports";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";

/** A document holds what this window can't show. */
export function tellContentError(error: Error): void {
  reportException(error);
  showErrorToast("An error occurred. Please reload the application.");
}
