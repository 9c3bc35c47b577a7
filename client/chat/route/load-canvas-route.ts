import { CancelledError, type QueryClient } from "@tanstack/react-query";
import { notFound, redirect } from "@tanstack/react-router";
import type { Canvas, Chat } from "@/api/types";
import { seedCanvasState } from "@/client/chat/store/canvas-states";
import { canvasAccessNotAllowed, canvasNotFound } from "@/client/core/api/access-error";
import { isCanvasAccessNotAllowedError, isNotFoundError } from "@/client/core/api/api-error";
import type { MemoNavigationOptions } from "@/client/core/canvas/canvas-navigation-options";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { entityLabels } from "@/client/core/format/nouns";
import { canvasQueryOptions, canvasTextQueryOptions } from "@/client/core/queries/canvases";
import { chatQueryOptions, defaultChatQueryOptions } from "@/client/core/queries/chats";
import type { CanvasRouteSearch } from "./canvas-route-search";

interface CanvasRouteRequest {
  readonly canvasId: string;
  readonly queryCache: QueryClient;
  /** Whether the canvas was opened at an automation's address. */
  readonly isWorkflowRoute: boolean;
  /** The chat that the address names. */
  readonly chatId?: string | undefined;
  /** What the view that opens the canvas asks of its page. */
  readonly navigationData?: MemoNavigationOptions | undefined;
}

/**
 * Ends when the canvas's page may be shown, with its chat in the store; fails with a redirect or with what its
 * not-found screen goes by.
 */
export async function loadCanvasRoute(request: CanvasRouteRequest): Promise<void> {
  const { canvasId, queryCache, isWorkflowRoute, chatId, navigationData = {} } = request;
  // Both are on their way at once. That a chat can't be had matters only once the canvas is there.
  const chatAnswer = loadChat(canvasId, chatId, queryCache).catch((error: unknown) => ({ error }));
  const canvas = await loadCanvas(canvasId, queryCache, isWorkflowRoute);
  // What others offer as a template is shown as the automation that it would become.
  const isAutomation = canvas.canvas_type === "agent_template" || isAutomationCanvasType(canvas);

  if (canvas.type === "shared") {
    if (isAutomation) throw missing(true);
    redirectToOwnRoute(canvasId, isAutomation, isWorkflowRoute);
    await loadText(canvasId, queryCache);
    seedCanvasState(canvas);
    return;
  }

  const answer = await chatAnswer;
  if (answer && "error" in answer) {
    if (!chatId) throw answer.error;
    throw redirectWithSearch(canvasId, isWorkflowRoute, { chatId: undefined });
  }
  const isForeign = answer !== null && answer.canvas_id !== canvasId;
  if (chatId && isForeign) throw redirectWithSearch(canvasId, isWorkflowRoute, { chatId: undefined });
  if (chatId && answer?.purpose === "comment_thread") {
    const thread = isAutomation ? undefined : chatId;
    throw redirectWithSearch(canvasId, isAutomation, { chatId: undefined, commentThreadId: thread });
  }
  redirectToOwnRoute(canvasId, isAutomation, isWorkflowRoute);

  if (isAutomation) await loadText(canvasId, queryCache);
  const { initialChatMessage, autoStartRecording } = navigationData;
  seedCanvasState(canvas, isForeign ? null : answer, autoStartRecording ? undefined : initialChatMessage);
}

async function loadCanvas(id: string, queryCache: QueryClient, isWorkflowRoute: boolean): Promise<Canvas> {
  try {
    return (await unlessCancelled(() => queryCache.ensureQueryData(canvasQueryOptions(id)))).data;
  } catch (error) {
    if (isCanvasAccessNotAllowedError(error)) {
      throw notFound({ routeId: routeIdOf(isWorkflowRoute), data: canvasAccessNotAllowed(id) });
    }
    throw isNotFoundError(error) ? missing(isWorkflowRoute) : error;
  }
}

/** For visitors without an account and for what is published, whose text no shared document brings. */
async function loadText(id: string, queryCache: QueryClient): Promise<void> {
  await unlessCancelled(() => queryCache.ensureQueryData(canvasTextQueryOptions(id)));
}

async function loadChat(
  canvasId: string,
  chatId: string | undefined,
  queryCache: QueryClient,
): Promise<Chat | null> {
  if (chatId) {
    return (await unlessCancelled(() => queryCache.ensureQueryData(chatQueryOptions(chatId)))).data;
  }
  return (await unlessCancelled(() => queryCache.ensureQueryData(defaultChatQueryOptions(canvasId)))).data;
}

/** A view that only followed the same record may have gone, and took the running request with it. */
async function unlessCancelled<Answer>(load: () => Promise<Answer>): Promise<Answer> {
  try {
    return await load();
  } catch (error) {
    if (error instanceof CancelledError) return unlessCancelled(load);
    throw error;
  }
}

function missing(isWorkflowRoute: boolean) {
  const label = isWorkflowRoute ? entityLabels.automation : entityLabels.canvas;
  return notFound({ routeId: routeIdOf(isWorkflowRoute), data: canvasNotFound(label) });
}

function redirectToOwnRoute(canvasId: string, isAutomation: boolean, isWorkflowRoute: boolean): void {
  if (isAutomation !== isWorkflowRoute) throw redirectWithSearch(canvasId, isAutomation, {});
}

/** To the canvas's page with some of the search changed, and all else as it is. */
function redirectWithSearch(
  canvasId: string,
  isAutomation: boolean,
  changes: { readonly [Name in keyof CanvasRouteSearch]: string | undefined },
) {
  const kept = {
    search: (search: CanvasRouteSearch) => ({ ...search, ...changes }),
    hash: true,
    state: true,
    replace: true,
  } as const;
  return isAutomation
    ? redirect({ to: "/a/$workflowId", params: { workflowId: canvasId }, ...kept })
    : redirect({ to: "/m/$canvasId", params: { canvasId }, ...kept });
}

function routeIdOf(isWorkflowRoute: boolean) {
  return isWorkflowRoute ? "/a/$workflowId" : "/m/$canvasId";
}
