import { type ReactNode, useEffect, useState } from "react";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

const FEEDBACK_MS = 1500;

export interface FeedbackButtonProps extends ButtonProps {
  /** Stands in place of the label for a moment after a click. */
  feedbackContent: ReactNode;
  /** Shows the feedback as long as it is true, for clicks that may fail. */
  isConfirmed?: boolean;
  /** Of both the label and the feedback. */
  innerClassName?: string;
}

/** A button that confirms its click on itself, such as "Copied". Draws a `button`. */
export function FeedbackButton({
  children,
  feedbackContent,
  isConfirmed,
  onClick,
  className,
  innerClassName,
  ...props
}: FeedbackButtonProps) {
  const [wasClicked, setWasClicked] = useState(false);
  const showsFeedback = isConfirmed ?? wasClicked;

  useEffect(() => {
    if (!wasClicked) return;
    const timer = setTimeout(() => setWasClicked(false), FEEDBACK_MS);
    return () => clearTimeout(timer);
  }, [wasClicked]);

  return (
    <Button
      {...props}
      className={cn("relative overflow-hidden", className)}
      onClick={(event) => {
        setWasClicked(true);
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
