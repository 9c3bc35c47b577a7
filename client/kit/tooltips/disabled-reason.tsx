import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";
import { Tooltip, type TooltipProps } from "./tooltip";

interface DisabledReasonProps extends Pick<TooltipProps, "side"> {
  /** Nothing while the control can be used. */
  readonly reason: string | null | undefined;
  readonly className?: string;
  readonly children: ReactNode;
}

/** Says why the control inside it is disabled, to the pointer and to the keyboard, which passes over the control. */
export function DisabledReason({ reason, side, className, children }: DisabledReasonProps) {
  if (!reason) return children;
  return (
    <Tooltip content={reason} side={side} className="whitespace-pre-line">
      <span
        role="note"
        aria-label={reason}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard can't reach a disabled control.
        tabIndex={0}
        className={cn("inline-flex min-w-0 max-w-full rounded-md", className)}
      >
        {children}
      </span>
    </Tooltip>
  );
}
