/*
 * Builds a CanvasApi for an editor that has no canvas behind it: canvas is null, editing is
 * allowed, and four of the shared canvas callbacks are passed through. The object is memoised on
 * the user's id, so its identity changes with the signed-in user and not with each render.
 */
import { useMemo } from "react";
import { useSession } from "@/client/core/session/session";
import type { CanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { canvasCallbacks } from "@/client/editor/canvas-editor/canvas-callbacks";
import { env } from "@/shared/env/page-env";

/** What the page does for instructions that belong to no canvas yet. */
export function useInstructionsCanvasApi(): CanvasApi {
  const userId = useSession().user?.id;
  return useMemo(() => {
    const { onError, fetchActionItemOptions, fetchChannelOptions, getIntegrationConnectUrl } =
      canvasCallbacks;
    return {
      canvas: null,
      config: {
        userCanEditCanvas: true,
        isDesktopClient: env.DESKTOP_ENV,
        apiBaseUrl: env.KORVEL_API_BASE_URL,
        webBaseUrl: env.KORVEL_WEB_BASE_URL,
        userId,
      },
      api: { onError, fetchActionItemOptions, fetchChannelOptions, getIntegrationConnectUrl },
    };
  }, [userId]);
}
