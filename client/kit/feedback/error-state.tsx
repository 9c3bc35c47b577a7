/*
 * Shows a failure in place of content, together with the actions that may help. The error is
 * reduced to a detail and a request id, and both feed what is on the page as well as the report to
 * support. Actions depend on the props: retrying needs a handler, the home link has to be asked
 * for, and contacting support is there unless turned off. RequestId keeps the copied state to
 * itself, so a copy doesn't render the rest again.
 */
import { useRouterState } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { getErrorMessage, getRequestId } from "@/client/core/api/api-error";
import { useConfettiBurst } from "@/client/core/ui/confetti";
import { useFeedbackDialog } from "@/client/core/ui/feedback-dialog";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { AppLink } from "@/client/kit/basics/app-link";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { errorMessage, supportReport } from "./error-texts";
import { STATE_MARK_CLASSES, StateMessage } from "./state-message";

const DEFAULT_TITLE = "Something went wrong";
/**
 * Follows the failure's own words when there are some, so it has to read well both alone and as a
 * later sentence.
 */
const DEFAULT_SUB_MESSAGE =
  "An unexpected error occurred. Please try again or contact support if the problem persists.";

/** As long the tick stands for a copied request id. */
const COPIED_MS = 1500;

export interface ErrorStateProps {
  /**
   * May have any shape; only the message and the request id found in it are used.
   */
  error?: unknown;
  /**
   * The heading, and also the "Error:" line of the report to support.
   */
  title?: string;
  /**
   * Stands after the failure's own words on the page, but isn't part of the report.
   */
  subMessage?: string;
  /** Without it there is nothing to try again. */
  onRetry?: (() => void) | undefined;
  /**
   * Disables "Try again" and puts a spinner into it; without `onRetry` it changes nothing.
   */
  isRetrying?: boolean;
  showHomeLink?: boolean;
  showContactSupport?: boolean;
  /** Further actions, after "Try again". */
  children?: ReactNode;
  className?: string;
  /**
   * Given to the retry, support, home and copy controls alike; `children` have to bring their own.
   */
  analyticsCategory?: string;
}

/** Stands in place of a page or a section that failed to load. */
export function ErrorState({
  error,
  title = DEFAULT_TITLE,
  subMessage = DEFAULT_SUB_MESSAGE,
  onRetry,
  isRetrying = false,
  showHomeLink = false,
  showContactSupport = true,
  children,
  className,
  analyticsCategory = "error-state",
}: ErrorStateProps) {
  const throwConfetti = useConfettiBurst();
  const { openFeedbackDialog } = useFeedbackDialog();
  // The path without search or hash. Selecting only this keeps other changes of the router's state
  // from rendering the component again.
  const page = useRouterState({ select: (state) => state.location.pathname });
  // The fallback is empty instead of a generic text, because an empty detail has a meaning further
  // on: errorMessage then returns `subMessage` alone, and supportReport leaves out its "Detail:"
  // line.
  const detail = getErrorMessage(error, "");
  const requestId = getRequestId(error);

  return (
    <StateMessage
      className={className}
      title={title}
      description={errorMessage(detail, subMessage)}
      details={requestId && <RequestId id={requestId} analyticsCategory={analyticsCategory} />}
      mark={
        // Only for fun, and only for the pointer: everyone else hears the message at once.
        <button
          type="button"
          aria-hidden
          tabIndex={-1}
          onClick={throwConfetti}
          className={cn(
            STATE_MARK_CLASSES,
            "bg-destructive/10 text-destructive transition-transform active:scale-95",
          )}
        >
          <Icon name="IconCircleInfo" size={24} />
        </button>
      }
    >
      {onRetry && (
        <Button
          size="sm"
          disabled={isRetrying}
          onClick={onRetry}
          analyticsId="retry"
          analyticsCategory={analyticsCategory}
        >
          {isRetrying && <Icon name="IconLoader" size={14} className="animate-spin" />}
          Try again
        </Button>
      )}
      {children}
      {showContactSupport && (
        <Button
          size="sm"
          variant="outline"
          analyticsId="contact-support"
          analyticsCategory={analyticsCategory}
          onClick={() =>
            openFeedbackDialog({
              title: "Report an issue",
              description: "Let us know what went wrong.",
              placeholder: "Describe what you were doing when this error occurred...",
              initialFeedback: supportReport({ title, detail, requestId, page }),
            })
          }
        >
          Contact support
        </Button>
      )}
      {showHomeLink && (
        <AppLink
          to="/"
          size="sm"
          variant="outline"
          analyticsId="go-to-home"
          analyticsCategory={analyticsCategory}
        >
          Go to home
        </AppLink>
      )}
    </StateMessage>
  );
}

/**
 * The button is confirmed for as long as `isCopied` holds. A long id is cut off on screen by
 * `truncate`, which needs the `min-w-0` around it to be able to shrink; the whole id is still what
 * gets copied.
 */
function RequestId({ id, analyticsCategory }: { readonly id: string; readonly analyticsCategory: string }) {
  const [copy, isCopied] = useCopyToClipboard(COPIED_MS);
  return (
    <FeedbackButton
      variant="ghost"
      size="sm"
      className="max-w-full font-mono text-muted-foreground text-xs"
      innerClassName="min-w-0"
      feedbackContent={<Icon name="IconCheckmark2" size={14} />}
      analyticsId="copy-request-id"
      analyticsCategory={analyticsCategory}
      isConfirmed={isCopied}
      // Refused by some browsers; the id stays on the page to be selected.
      onClick={() => void copy(id)}
    >
      <span className="font-sans">Request ID:</span>
      <span className="truncate">{id}</span>
      <Icon name="IconSquareBehindSquare2" className="shrink-0" />
    </FeedbackButton>
  );
}
