/*
 * Stands in for a view that failed with an error nobody handled: it reports the error, shows its
 * message and offers a reload of the whole page.
 */
import type { ErrorComponentProps } from "@tanstack/react-router";
import { useEffect } from "react";
import { getErrorMessage } from "@/client/core/api/api-error";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { Button } from "@/client/kit/buttons/button";
import { Notice } from "@/client/shell/session/notice";

/** Catches what no view has handled, and reports it. */
export function UnexpectedErrorScreen({ error }: ErrorComponentProps) {
  // Tied to the error object, so that a redraw with the same one does not report it again.
  useEffect(() => reportException(error), [error]);
  return (
    <Notice
      icon="IconCircleInfo"
      title="Something went wrong"
      message={error instanceof Error ? error.message : getErrorMessage(error)}
    >
      <Button
        size="sm"
        analyticsId="retry"
        analyticsCategory="error-state"
        onClick={() => window.location.reload()}
      >
        Try again
      </Button>
    </Notice>
  );
}
