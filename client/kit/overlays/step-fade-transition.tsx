import type { ReactNode } from "react";

interface StepFadeTransitionProps {
  /** Names the step that shows; another one fades in. */
  readonly step: string | number;
  readonly children: ReactNode;
}

/** The steps of a dialog, one after the other. */
export function StepFadeTransition({ step, children }: StepFadeTransitionProps) {
  return (
    <div key={step} className="animate-appear">
      {children}
    </div>
  );
}
