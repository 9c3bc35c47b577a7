import type { ReactNode } from "react";
import { cn } from "@/client/kit/cn";

interface StepFadeTransitionProps {
  /** Names the step that shows; another one fades in. */
  readonly step: string | number;
  readonly className?: string;
  readonly children: ReactNode;
}

/** The steps of a dialog, one after the other. */
export function StepFadeTransition({ step, className, children }: StepFadeTransitionProps) {
  return (
    <div key={step} className={cn("animate-appear", className)}>
      {children}
    </div>
  );
}
