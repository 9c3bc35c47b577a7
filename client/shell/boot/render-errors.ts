import { isNotFound } from "@tanstack/react-router";
import type { RootOptions } from "react-dom/client";
import {
  isCanvasAccessNotAllowedError,
  isForbiddenError,
  isNotFoundError,
} from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { reportException } from "@/client/core/crash-reports/crash-reports";

/** What the view root tells of failures while drawing. */
export const renderErrorHandlers: RootOptions = {
  onUncaughtError(error, { componentStack }) {
    reportRenderError(error, componentStack);
    appBridge.logger.warn("Uncaught error", { error, componentStack });
  },
  onCaughtError(error, { componentStack }) {
    if (!hasItsOwnScreen(error)) reportRenderError(error, componentStack);
  },
  onRecoverableError(error, { componentStack }) {
    reportRenderError(error, componentStack);
  },
};

export function reportRenderError(error: unknown, componentStack?: string | null): void {
  reportException(error, { componentStack });
}

/** These end in a screen that tells the user what to do; nobody has to mend anything. */
function hasItsOwnScreen(error: unknown): boolean {
  return (
    isNotFound(error) ||
    isNotFoundError(error) ||
    isCanvasAccessNotAllowedError(error) ||
    isForbiddenError(error)
  );
}
