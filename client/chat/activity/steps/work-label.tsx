import { cn } from "@/client/kit/cn";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";

interface WorkLabelProps {
  readonly children: string;
  readonly isRunning: boolean;
  readonly className?: string;
}

/** The words for a step of the assistant, on one line; they shimmer while it is at it. */
export function WorkLabel({ children: text, isRunning, className }: WorkLabelProps) {
  const classes = cn("min-w-0 truncate", className);
  if (!isRunning) return <span className={classes}>{text}</span>;
  return (
    <TextShimmer as="span" duration={1} className={classes}>
      {text}
    </TextShimmer>
  );
}
