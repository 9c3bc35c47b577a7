import { type ReactNode, useEffect, useState } from "react";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

const FEEDBACK_MS = 1500;

export interface FeedbackButtonProps extends ButtonProps {
  /** Stands in place of the label for a moment after a click. */
  feedbackContent: ReactNode;
  /** Of both the label and the feedback. */
  innerClassName?: string;
}

/** A button that confirms its click on itself, such as "Copied". Draws a `button`. */
export function FeedbackButton({
  children,
  feedbackContent,
  onClick,
  className,
  innerClassName,
  ...props
}: FeedbackButtonProps) {
  const [showsFeedback, setShowsFeedback] = useState(false);

  useEffect(() => {
    if (!showsFeedback) return;
    const timer = setTimeout(() => setShowsFeedback(false), FEEDBACK_MS);
    return () => clearTimeout(timer);
  }, [showsFeedback]);

  return (
    <Button
      {...props}
      className={cn("relative overflow-hidden", className)}
      onClick={(event) => {
        setShowsFeedback(true);
        onClick?.(event);
      }}
    >
      <span
        className={cn(
          "flex items-center justify-center gap-1.5",
          innerClassName,
          showsFeedback ? "opacity-0" : "opacity-100 transition-opacity delay-200 duration-150",
        )}
      >
        {children}
      </span>
      <span
        aria-hidden={!showsFeedback}
        className={cn(
          "absolute inset-0 flex items-center justify-center gap-1.5",
          innerClassName,
          showsFeedback
            ? "transition delay-200 duration-300 ease-spring"
            : "translate-y-10 scale-70 opacity-0",
        )}
      >
        {feedbackContent}
      </span>
    </Button>
  );
}
