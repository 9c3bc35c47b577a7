/*
 * Gathers into one object what the editors of a canvas get from the page: the canvas, a config
 * with the right to edit and the base addresses, and the callbacks. The shared callbacks are
 * always there. Those for mentions and for checking a skill's frontmatter are spread in only when
 * the feature or the canvas type calls for them, so otherwise their keys are absent.
 */
import { useMemo } from "react";
import type { Canvas } from "@/api/types";
import { canEditCanvas } from "@/client/core/canvas/canvas-type";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useSession } from "@/client/core/session/session";
import { UserMentionMenu } from "@/client/editor/mentions/user-mention-menu";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { env } from "@/shared/env/page-env";
import type { CanvasApi } from "./canvas-api";
import { canvasCallbacks, skillValidation } from "./canvas-callbacks";
import { mentionSelection } from "./select-mention";

/** The page's functions for the editors of this canvas, which act in the signed-in user's name. */
export function useEditorCanvasApi(canvas: Canvas): CanvasApi {
  const userId = useSession().user?.id;
  // Only a literal true counts, so a flag that is missing leaves mentions off.
  const hasMentions = useFeaturesConfig().features.canvas_user_mentions === true;
  const { showAlert, showConfirmAlert } = useAlert();
  // The result stays the same object until a listed value changes. Another canvas object makes a
  // new one, even with the same id.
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
        ...(hasMentions && {
          userMentionMenu: UserMentionMenu,
          onMentionSelected: mentionSelection(canvas, { showAlert, showConfirmAlert }),
        }),
        ...(canvas.canvas_type === "skill" && { validateSkillFrontmatter: skillValidation(canvas.id) }),
      },
    }),
    [canvas, userId, hasMentions, showAlert, showConfirmAlert],
  );
}
