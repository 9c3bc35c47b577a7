import { type ReactElement, type ReactNode, use } from "react";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { renderElement } from "@/client/kit/render-element";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";

interface FeedbackEntryProps {
  readonly title?: string;
  readonly placeholder?: string;
  /** An element that keeps its own look, such as a menu item. */
  readonly trigger?: ReactElement;
  /** In place of a trigger, a text that becomes a plain row. */
  readonly children?: ReactNode;
}

/** Opens the feedback dialog. Nothing in a window that has none. */
export function FeedbackEntry({
  title = "Report a bug, or request a feature",
  placeholder,
  trigger,
  children,
}: FeedbackEntryProps) {
  const dialog = use(FeedbackDialogContext);
  const handleClick = useAnalyticsClick({
    analyticsId: "feedback-dialog",
    analyticsCategory: "sidebar",
    onClick: () => dialog?.openFeedbackDialog({ title, placeholder }),
  });
  if (!dialog || !(trigger ?? children)) return null;
  if (trigger) return renderElement({ render: trigger, props: { onClick: handleClick } });
  return (
    <button type="button" className="w-full cursor-pointer overflow-hidden text-start" onClick={handleClick}>
      {children}
    </button>
  );
}
