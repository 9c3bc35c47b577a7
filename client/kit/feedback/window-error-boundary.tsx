/*
 * Catches errors thrown while its children are drawn, passes them to the log and the crash
 * reports, and shows a short alert in their place. The alert goes when its button calls `reset` or
 * when `resetKey` changes. Errors from event handlers don't come here, as React's boundaries don't
 * catch them.
 */
import { CatchBoundary, type ErrorComponentProps } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { Button } from "@/client/kit/buttons/button";
import type { WindowType } from "@/shared/bridge/bridge";

interface WindowErrorBoundaryProps {
  readonly windowType: WindowType;
  /** With another one the view is drawn anew. */
  readonly resetKey?: string | undefined;
  readonly children: ReactNode;
}

/** Keeps a small window usable when one of its views fails to draw. */
export function WindowErrorBoundary({
  windowType,
  resetKey = windowType,
  children,
}: WindowErrorBoundaryProps) {
  // Without a `resetKey` the window's type stands in for it, so while that stays the same only the
  // button clears a failure.
  return (
    <CatchBoundary
      getResetKey={() => resetKey}
      errorComponent={FailedView}
      onCatch={(error, { componentStack }) => {
        appBridge.logger.error(`Failed to draw the ${windowType} window`, { error, componentStack });
        reportException(error, { componentStack });
      }}
    >
      {children}
    </CatchBoundary>
  );
}

/**
 * Trying again draws the children anew. If they fail once more, that is caught and reported too,
 * and this view returns.
 */
function FailedView({ reset }: ErrorComponentProps) {
  return (
    <div role="alert" className="flex items-center gap-3 rounded-lg bg-popover p-3 text-sm shadow-popover">
      <span className="min-w-0 flex-1">Something went wrong</span>
      <Button
        variant="outline"
        size="xs"
        analyticsId="retry"
        analyticsCategory="window-error-boundary"
        onClick={reset}
      >
        Try again
      </Button>
    </div>
  );
}
