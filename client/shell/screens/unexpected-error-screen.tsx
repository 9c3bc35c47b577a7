import { type ErrorComponentProps, useRouter } from "@tanstack/react-router";
import { useEffect } from "react";
import { isNotFoundError } from "@/client/core/api/api-error";
import { useAppEvent } from "@/client/core/api/app-events";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { reportRenderError } from "@/client/shell/boot/render-errors";
import { env } from "@/shared/env/page-env";
import { NotFoundScreen } from "./not-found-screen";

/** In place of a page that failed in a way nobody foresaw. */
export function UnexpectedErrorScreen({ error, info }: ErrorComponentProps) {
  const router = useRouter();
  const isNotFound = isNotFoundError(error);
  const componentStack = info?.componentStack;

  // Code that didn't load for want of the service has no query of its own to read again.
  useAppEvent("service-returned", () => void router.invalidate());

  useEffect(() => {
    if (isNotFound) return;
    reportRenderError(error, componentStack);
    if (!env.PROD) appBridge.logger.error("Unexpected renderer error", { error });
  }, [error, componentStack, isNotFound]);

  if (isNotFound) return <NotFoundScreen />;
  return (
    <ErrorState
      error={error}
      className="m-auto w-full max-w-md"
      showHomeLink
      analyticsCategory="unexpected-error-screen"
      // Loads the route's data and draws its page anew.
      onRetry={() => router.invalidate()}
    />
  );
}
