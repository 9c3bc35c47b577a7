import type { InfiniteData, Query, QueryClient, QueryFilters, QueryKey } from "@tanstack/react-query";
import type { Canvas, Folder, PromptBlueprint } from "@/api/types";
import type { ApiAnswer, ApiParameters } from "@/client/core/api/operations";
import { apiQueryKey } from "@/client/core/api/query-keys";

type CanvasList = ApiAnswer<"get", "/canvas/">;
type CanvasPages = InfiniteData<CanvasList>;

const LISTS = apiQueryKey("get", "/canvas/");

/** A change that the service has confirmed. */
export interface CanvasChange {
  /** A new canvas has none. */
  readonly before:
    | Pick<Canvas, "id" | "folder_id" | "folder" | "share_audience" | "action_items">
    | undefined;
  /** One that is gone has none. */
  readonly after: Canvas | undefined;
}

/** Brings changed canvases into the cached lists. Only the service knows which lists a canvas enters or leaves. */
export function syncCanvasListPages(queryClient: QueryClient, changes: readonly CanvasChange[]): void {
  const changed = new Map(changes.map(({ before, after }) => [after?.id ?? before?.id, after]));
  const isGone = ({ id }: Canvas) => changed.has(id) && !changed.get(id);
  const cut = queryClient.getQueryCache().findAll({ queryKey: LISTS }).filter(endsWith(isGone));
  updateLists(queryClient, { queryKey: LISTS }, (canvas) => {
    if (!changed.has(canvas.id)) return canvas;
    const after = changed.get(canvas.id);
    return after ? { ...canvas, ...listForm(after) } : null;
  });
  const isAnyOld = changes.some(mayMove);
  void queryClient.invalidateQueries({
    queryKey: LISTS,
    // An answer that is on its way may be older than the change, and would take it back.
    predicate: (list) => isAnyOld || list.state.fetchStatus === "fetching" || cut.includes(list),
  });
}

/**
 * Finds lists that go on after a certain canvas. Once that is gone the service can only guess where the next page
 * begins, and would leave out as many canvases as went with it.
 */
function endsWith(isWanted: (canvas: Canvas) => boolean): (list: Query) => boolean {
  return ({ state }) => {
    const answer = state.data as CanvasList | CanvasPages | undefined;
    const page = answer && "pages" in answer ? answer.pages.at(-1) : undefined;
    const last = page?.page_info?.has_next_page ? page.data.at(-1) : undefined;
    return last !== undefined && isWanted(last);
  };
}

function mayMove({ before, after }: CanvasChange): boolean {
  if (!after) return false;
  const folderOf = (canvas: CanvasChange["before"]) => canvas?.folder?.id ?? canvas?.folder_id ?? null;
  return !before || folderOf(before) !== folderOf(after) || before.share_audience !== after.share_audience;
}

/** What lists show of a canvas. An answer to somebody who has just lost it leaves out who has access. */
export function listForm(canvas: Canvas): Partial<Canvas> {
  const { title, icon, icon_url, folder, folder_id, updated_at, action_items, share_audience } = canvas;
  const { permissions, current_permission_level } = canvas;
  return {
    title,
    icon,
    icon_url,
    folder,
    folder_id,
    updated_at,
    action_items,
    share_audience,
    ...(permissions && { permissions, current_permission_level }),
  };
}

/** Shows a change of an automation in all lists. One that no longer fits what a list was asked for leaves it. */
export function patchPromptBlueprintInCanvasLists(
  queryClient: QueryClient,
  canvasId: string,
  patch: Partial<PromptBlueprint>,
): void {
  for (const { queryKey } of queryClient.getQueryCache().findAll({ queryKey: LISTS })) {
    const wanted = canvasListQuery(queryKey)?.blueprint_enabled;
    updateLists(queryClient, { queryKey, exact: true }, (canvas) => {
      if (canvas.id !== canvasId || !canvas.prompt_blueprint) return canvas;
      const blueprint = { ...canvas.prompt_blueprint, ...patch };
      const isOut = typeof wanted === "boolean" && wanted !== blueprint.enabled;
      return isOut ? null : { ...canvas, prompt_blueprint: blueprint };
    });
  }
}

/** Shows changed folders on the canvases that lie in them. Lists of canvases whose access changed with theirs are read again. */
export function syncFoldersOfCanvases(
  queryClient: QueryClient,
  folders: ReadonlyMap<string, Folder>,
  withOtherAccess: ReadonlySet<string>,
): void {
  const old = queryClient
    .getQueryCache()
    .findAll({ queryKey: LISTS })
    .filter(({ state }) =>
      canvasesOf(state.data as CanvasList | CanvasPages | undefined).some(({ folder }) =>
        withOtherAccess.has(folder?.id ?? ""),
      ),
    );
  updateLists(queryClient, { queryKey: LISTS }, (canvas) => {
    const folder = folders.get(canvas.folder?.id ?? "");
    return folder ? { ...canvas, folder } : canvas;
  });
  void queryClient.invalidateQueries({
    queryKey: LISTS,
    predicate: (list) => list.state.fetchStatus === "fetching" || old.includes(list),
  });
}

function canvasesOf(answer: CanvasList | CanvasPages | undefined): readonly Canvas[] {
  if (!answer) return [];
  return "pages" in answer ? answer.pages.flatMap(({ data }) => data) : answer.data;
}

/** What a cached list was asked for. */
export function canvasListQuery(queryKey: QueryKey) {
  return (queryKey[2] as ApiParameters<"get", "/canvas/"> | undefined)?.params?.query;
}

/** @param update Null takes the canvas out of its lists. */
function updateLists(
  queryClient: QueryClient,
  lists: QueryFilters,
  update: (canvas: Canvas) => Canvas | null,
): void {
  const updateList = (list: CanvasList): CanvasList => {
    const data = list.data.map(update);
    if (data.every((canvas, index) => canvas === list.data[index])) return list;
    return { ...list, data: data.filter((canvas) => canvas !== null) };
  };
  queryClient.setQueriesData(lists, (answer?: CanvasList | CanvasPages) => {
    if (!answer) return undefined;
    if (!("pages" in answer)) return changedOnly(answer, updateList(answer));
    const pages = answer.pages.map(updateList);
    const isSame = pages.every((page, index) => page === answer.pages[index]);
    return isSame ? undefined : { ...answer, pages };
  });
}

/** An updater that answers nothing leaves the entry, and how old it is, alone. */
function changedOnly<Answer>(before: Answer, after: Answer): Answer | undefined {
  return after === before ? undefined : after;
}
