import type { InfiniteData, QueryClient } from "@tanstack/react-query";
import type { Canvas, PromptBlueprint } from "@/api/types";
import type { ApiAnswer } from "@/client/core/api/operations";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";

type CanvasAnswer = ApiAnswer<"get", "/canvas/{canvas_id}">;
type CanvasList = ApiAnswer<"get", "/canvas/">;
type CanvasPages = InfiniteData<CanvasList>;

const RECENT_SIZE = 20;

/** A page's route has asked for its records just before the page is drawn. It needn't ask again for so long. */
export const JUST_LOADED_MS = 2000;

/** A canvas without its text, which the shared document brings. */
export function canvasQueryOptions(canvasId: string) {
  const path = { canvas_id: canvasId };
  return {
    ...apiQueryOptions("get", "/canvas/{canvas_id}", { params: { path } }),
    queryFn: apiQueryOptions("get", "/canvas/{canvas_id}", { params: { path, query: { with_text: false } } })
      .queryFn,
  };
}

/** A canvas with its text as it stood when it was read. It is read again whenever the canvas is: its key begins alike. */
export function canvasTextQueryOptions(canvasId: string) {
  return apiQueryOptions("get", "/canvas/{canvas_id}", {
    params: { path: { canvas_id: canvasId }, query: { with_text: true } },
  });
}

export function getCachedCanvas(canvasId: string): Canvas | undefined {
  return appQueryClient.getQueryData(canvasQueryOptions(canvasId).queryKey)?.data;
}

/** What the user opened last, newest first. */
export function recentCanvasesQueryOptions(
  size: number = RECENT_SIZE,
  { chatsOnly = false }: { readonly chatsOnly?: boolean } = {},
) {
  return apiQueryOptions("get", "/canvas/", {
    params: {
      query: {
        view: "recently_viewed",
        folder_id: "all",
        fields: ["attached_agent_state"],
        size,
        canvas_type: chatsOnly ? ["chat"] : undefined,
      },
    },
  });
}

/** Asks anew for the lists of what was opened last, unless the canvas just opened leads them already. */
export function refreshRecentCanvases(queryClient: QueryClient, openedId: string): Promise<void> {
  return queryClient.invalidateQueries({
    queryKey: apiQueryKey("get", "/canvas/", { params: { query: { view: "recently_viewed" } } }),
    predicate: ({ state }) => (state.data as CanvasList | undefined)?.data[0]?.id !== openedId,
  });
}

/** Changes a canvas wherever it is cached: by itself and in every list. */
export function updateCachedCanvas(
  queryClient: QueryClient,
  canvasId: string,
  updater: (canvas: Canvas) => Canvas,
): void {
  const updateList = (list: CanvasList): CanvasList => ({
    ...list,
    data: list.data.map((canvas) => (canvas.id === canvasId ? updater(canvas) : canvas)),
  });
  // An updater that answers nothing leaves the entry, and how old it is, alone.
  queryClient.setQueriesData(
    { queryKey: apiQueryKey("get", "/canvas/{canvas_id}") },
    (answer?: CanvasAnswer) =>
      answer?.data.id === canvasId ? { ...answer, data: updater(answer.data) } : undefined,
  );
  queryClient.setQueriesData(
    { queryKey: apiQueryKey("get", "/canvas/") },
    (answer?: CanvasList | CanvasPages) => {
      if (!answer || !holdsCanvas(answer, canvasId)) return undefined;
      return "pages" in answer ? { ...answer, pages: answer.pages.map(updateList) } : updateList(answer);
    },
  );
}

function holdsCanvas(answer: CanvasList | CanvasPages, canvasId: string): boolean {
  const lists = "pages" in answer ? answer.pages : [answer];
  return lists.some((list) => list.data.some((canvas) => canvas.id === canvasId));
}

/** Shows an automation's saved definition wherever its canvas is shown. */
export function syncCachedBlueprint(
  queryClient: QueryClient,
  automationCanvasId: string,
  blueprint: PromptBlueprint,
): void {
  updateCachedCanvas(queryClient, automationCanvasId, (canvas) => ({
    ...canvas,
    prompt_blueprint: blueprint,
  }));
}
