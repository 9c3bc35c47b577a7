import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import type { Canvas, CanvasCreate } from "@/api/types";
import { getErrorData } from "@/client/core/api/api-error";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { canvasQueryOptions } from "@/client/core/queries/canvases";

export interface CanvasCreationOptions {
  readonly title?: string;
  readonly canvasType?: CanvasCreate["canvas_type"];
  readonly chatMode?: CanvasCreate["default_chat_mode"];
  readonly defaultChatModel?: string;
  readonly calendarEventId?: string;
  readonly calendarEventCalendarId?: string | null;
  readonly folderId?: string;
  readonly spaceKey?: string;
  readonly permissions?: CanvasCreate["permissions"];
  /** Who caused it, such as "user". */
  readonly updateSource?: string;
}

/** Creates a canvas on the service and brings the cached lists up to date. Failures are the caller's to tell. */
export function useCreateCanvas(): (options?: CanvasCreationOptions) => Promise<Canvas> {
  const queryClient = useQueryClient();
  const { mutateAsync } = useApiMutation("post", "/canvas/");
  return async (options = {}) => {
    try {
      const { data: canvas } = await mutateAsync({ body: canvasCreateBody(options) });
      showInLists(queryClient, canvas);
      return canvas;
    } catch (error) {
      const existing = await existingCanvas(queryClient, error);
      if (existing) return existing;
      throw error;
    }
  };
}

/** Options left out stay out of the body. */
export function canvasCreateBody(options: CanvasCreationOptions): CanvasCreate {
  return {
    title: options.title,
    canvas_type: options.canvasType,
    default_chat_mode: options.chatMode,
    default_chat_model: options.defaultChatModel,
    calendar_event_id: options.calendarEventId,
    calendar_event_calendar_id: options.calendarEventCalendarId ?? undefined,
    shared_with_calendar_guests: Boolean(options.calendarEventId),
    folder_id: options.folderId,
    space_key: options.spaceKey,
    permissions: options.permissions,
    update_source: options.updateSource,
  };
}

function showInLists(queryClient: QueryClient, canvas: Canvas): void {
  queryClient.setQueryData(canvasQueryOptions(canvas.id).queryKey, { data: canvas });
  void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/canvas/") });
}

/** A refusal may name the canvas that is there already, such as that of the same calendar event. */
async function existingCanvas(queryClient: QueryClient, error: unknown): Promise<Canvas | undefined> {
  const { canvas_id: id } = (getErrorData(error) ?? {}) as { canvas_id?: unknown };
  if (typeof id !== "string") return undefined;
  const answer = await queryClient.fetchQuery(canvasQueryOptions(id)).catch(() => undefined);
  return answer?.data;
}
