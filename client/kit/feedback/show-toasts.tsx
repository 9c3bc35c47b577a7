/*
 * Shows toasts whose texts are markdown strings: message and description are wrapped in Markdown
 * and handed to the toast function of the same kind, whose returned string is passed on. Errors
 * take one more step, as their words must first be found in whatever was thrown.
 */
import { GENERIC_ERROR_MESSAGE, getErrorMessage } from "@/client/core/api/api-error";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDiagnosticsEnabled } from "@/client/core/features/features-store";
import { Markdown } from "@/client/kit/markdown/markdown";
import type { ToastOptions } from "./toast-options";
import { toastError, toastInfo, toastLoading, toastSuccess, toastWarning } from "./toasts";

/** Options of a toast whose texts are markdown. */
export type TextToastOptions = ToastOptions<string | null>;

export function showInfoToast(text: string, options?: TextToastOptions): string {
  return toastInfo(<Markdown>{text}</Markdown>, drawDescription(options));
}

export function showSuccessToast(text: string, options?: TextToastOptions): string {
  return toastSuccess(<Markdown>{text}</Markdown>, drawDescription(options));
}

export function showWarningToast(text: string, options?: TextToastOptions): string {
  return toastWarning(<Markdown>{text}</Markdown>, drawDescription(options));
}

/** Stays until `dismissToast` or until another toast takes its id. */
export function showLoadingToast(text: string): string {
  return toastLoading(<Markdown>{text}</Markdown>);
}

/** Tells a failure in the service's words, where it has some, or else in the caller's. */
export function showErrorToast(
  error?: unknown,
  fallback: string = GENERIC_ERROR_MESSAGE,
  options?: TextToastOptions,
): string {
  // The toast may show no more than the fallback, so the raw error is logged here, with a stack
  // trace that leads to the caller.
  if (isDiagnosticsEnabled()) {
    appBridge.logger.debug("Toast error", { error });
    console.trace("Toast error", error);
  }
  // A string is itself the message, and an empty one gives way to `fallback`; getErrorMessage
  // deals with everything else.
  const message = typeof error === "string" ? error || fallback : getErrorMessage(error, fallback);
  return toastError(<Markdown>{message}</Markdown>, drawDescription(options));
}

/**
 * A missing or empty description is passed on as it is, so no Markdown is drawn around nothing.
 */
function drawDescription({ description, ...options }: TextToastOptions = {}): ToastOptions {
  return { ...options, description: description && <Markdown>{description}</Markdown> };
}
