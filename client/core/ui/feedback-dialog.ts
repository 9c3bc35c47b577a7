import { createContext, use } from "react";

export interface FeedbackDialogOptions {
  readonly title?: string;
  /** Read by assistive technology only. */
  readonly description?: string;
  /** Of the text field. */
  readonly placeholder?: string;
  readonly initialFeedback?: string;
  /** What the feedback is about, such as "Data exports". */
  readonly feedbackSource?: string;
  /** Told to support beside the state of the client, such as the id of a message. */
  readonly additionalDebugData?: string;
}

export interface FeedbackDialog {
  readonly openFeedbackDialog: (options?: FeedbackDialogOptions) => void;
  readonly closeFeedbackDialog: () => void;
}

/** Filled by the feedback dialog's provider around the window's pages. */
export const FeedbackDialogContext = createContext<FeedbackDialog | null>(null);

export function useFeedbackDialog(): FeedbackDialog {
  const dialog = use(FeedbackDialogContext);
  if (!dialog) throw new Error("useFeedbackDialog must be used within a FeedbackDialogProvider");
  return dialog;
}
