/*
 * Joins the canvas, the page's settings, the user's id and the callbacks into the one object that
 * editors ask for. Validation of skill fields is there only for a canvas of type "skill".
 */
import { useMemo } from "react";
import type { Canvas } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useSession } from "@/client/core/session/session";
import { env } from "@/shared/env/page-env";
import type { CanvasApi } from "./canvas-api";
import { canvasCallbacks, skillValidation } from "./canvas-callbacks";

/** What the page does for the editors of this canvas, in the signed-in user's name. */
export function useEditorCanvasApi(canvas: Canvas): CanvasApi {
  const userId = useSession().user?.id;
  // The object stays the same until the canvas or the user id changes, so rendering alone hands
  // the editors nothing new.
  return useMemo(
    () => ({
      canvas,
      config: {
        userCanEditCanvas: canEditCanvas(canvas),
        isDesktopClient: env.DESKTOP_ENV,
        apiBaseUrl: env.KORVEL_API_BASE_URL,
        webBaseUrl: env.KORVEL_WEB_BASE_URL,
        userId,
      },
      api: {
        ...canvasCallbacks,
        ...(canvas.canvas_type === "skill" && { validateSkillFrontmatter: skillValidation(canvas.id) }),
      },
    }),
    [canvas, userId],
  );
}
