import { getDefaultStore } from "jotai";
import type { QueuedMessage } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { getErrorMessage, isModelDisabledError } from "@/client/core/api/api-error";
import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { dismissedPromptsText } from "@/client/core/chat/message-markers";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { canvasQueryOptions, updateCachedCanvas } from "@/client/core/queries/canvases";
import { updateCachedChat } from "@/client/core/queries/chat-cache";
import { sessionAtom } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type ChatOfCanvas, getChatState, setCanvasState, updateChatState } from "./canvas-states";
import { type ChatMessage, newMessageId } from "./chat-message";
import type { ChatState, FailedMessage, PostMessageOptions } from "./chat-state";
import { storeFailedMessage, takeDismissedPrompts } from "./chat-storage";
import { toChatMessageRequest } from "./message-request";
import {
  addMessageOptimistically,
  removeOptimisticMessage,
  removeQueuedMessage,
} from "./optimistic-messages";

/** The reason for which the service refuses a message or ends a run whose model an admin switched off. */
export const MODEL_DISABLED_ERROR_CODE = "model_disabled";

const MODELS_KEY = apiQueryKey("get", "/organization/llm-models");

interface Post extends ChatOfCanvas {
  readonly message: ChatMessage | undefined;
  readonly llmConfig: LlmConfig | undefined;
  readonly options: PostMessageOptions;
  /** The message stands in the queue, behind what the assistant does now. */
  readonly wasQueued: boolean;
}

/**
 * Sends a message, or without one lets the assistant answer the last turn again. It shows at once. The result says
 * whether the service took it; a failure is kept with the chat and never thrown.
 */
export function postMessage(
  { canvasId, chatId }: ChatOfCanvas,
  message?: ChatMessage,
  llmConfig?: LlmConfig,
  options: PostMessageOptions = {},
): Promise<boolean> {
  const state = getChatState(canvasId, chatId);
  if (!state) return Promise.resolve(false);
  storeFailedMessage(chatId, null);

  const complete = message && withDismissedPrompts(chatId, withSender(message));
  const { state: next } = addMessageOptimistically(state, complete, options);
  updateChatState(canvasId, chatId, () => next);

  const wasQueued = next.queuedMessages.some(({ id }) => id === complete?.id);
  return afterEarlierPosts(chatId, () =>
    deliver({ canvasId, chatId, message: complete, llmConfig, options, wasQueued }),
  );
}

const lastPosts = new Map<string, Promise<boolean>>();

/** Messages reach the service in the order in which they were written, though each may wait for a change of model. */
function afterEarlierPosts(chatId: string, post: () => Promise<boolean>): Promise<boolean> {
  const earlier = lastPosts.get(chatId);
  const result = earlier ? earlier.then(post) : post();
  lastPosts.set(chatId, result);
  return result;
}

async function deliver(post: Post): Promise<boolean> {
  const modelBefore = getChatState(post.canvasId, post.chatId)?.model ?? null;
  const model = post.llmConfig?.model?.value ?? modelBefore;
  try {
    if (model && model !== modelBefore) await changeModel(post, model);
    const error = await send(post, model);
    if (error) {
      fail(post, error, { model, modelBefore });
      reportException(new Error("Error while posting a chat message", { cause: error }));
      return false;
    }
  } catch (error) {
    // The answer was lost, but the chat's stream has brought the message back already.
    if (post.message && !isShownAsUnsent(post, post.message.id)) return true;
    fail(post, error, { model, modelBefore });
    reportException(error);
    return false;
  }
  await refreshWhatChanged(post);
  return true;
}

async function changeModel({ canvasId, chatId }: Post, model: string): Promise<void> {
  const { data, error } = await apiClient.PATCH("/chats/{chat_id}", {
    params: { path: { chat_id: chatId } },
    body: { model },
  });
  if (error) throw error;
  // The service may choose another one than it was asked for.
  setModel({ canvasId, chatId }, data.data.model === undefined ? model : data.data.model);
}

function setModel({ canvasId, chatId }: ChatOfCanvas, model: string | null): void {
  updateChatState(canvasId, chatId, (chat) => ({ ...chat, model }));
  updateCachedChat(appQueryClient, { chatId, canvasId, updater: (chat) => ({ ...chat, model }) });
}

async function send({ chatId, message, llmConfig, options }: Post, model: string | null) {
  const params = { path: { chat_id: chatId } };
  const mode = llmConfig?.mode?.value;
  const chosen = { ...(mode && { mode }), ...(model && { model }) };
  if (!message) {
    return (await apiClient.POST("/chats/{chat_id}/messages_replay", { params, body: chosen })).error;
  }
  const { shareMentionedUserIds: users, shareMentionedGroupIds: groups } = options;
  const body = {
    message: toChatMessageRequest(message),
    ...chosen,
    ...(users?.length && { share_mentioned_user_ids: [...users] }),
    ...(groups?.length && { share_mentioned_group_ids: [...groups] }),
    ...(options.shareWithOrganization && { share_with_organization: true }),
    ...(options.steer && { steer: true }),
  };
  return (await apiClient.POST("/chats/{chat_id}/messages", { params, body })).error;
}

async function refreshWhatChanged({ canvasId, message, options }: Post): Promise<void> {
  if (!message) return;
  if (options.shareWithOrganization || options.shareMentionedGroupIds?.length) {
    await appQueryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
  }
  const hasFeedItem = message.content.some(
    (block) => block.type === "attachment" && block.attachment.type === "feed_item",
  );
  if (hasFeedItem) await appQueryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/feed") });
}

interface UsedModel {
  readonly model: string | null;
  readonly modelBefore: string | null;
}

function fail(post: Post, error: unknown, used: UsedModel): void {
  if (isModelDisabledError(error)) {
    failForDisabledModel(post, error, used);
    return;
  }
  const failure: FailedMessage = { message: post.message, wasPersisted: false };
  keepFailure(post, failure, (chat) =>
    post.wasQueued && post.message
      ? // The assistant goes on with what it was doing.
        removeQueuedMessage(chat, post.message.id)
      : { ...chat, isLoading: false },
  );
}

function failForDisabledModel(post: Post, error: unknown, { model, modelBefore }: UsedModel): void {
  const { canvasId, chatId, message, wasQueued } = post;
  const failure: FailedMessage = {
    message,
    wasPersisted: false,
    errorMessage: getErrorMessage(error),
    errorCode: MODEL_DISABLED_ERROR_CODE,
  };
  keepFailure(post, failure, (chat) => ({
    ...(message ? removeOptimisticMessage(chat, message.id) : chat),
    isLoading: wasQueued && chat.isLoading,
    model: chat.model === model ? null : chat.model,
  }));
  if (modelBefore && modelBefore === model) {
    updateCachedChat(appQueryClient, { chatId, canvasId, updater: (chat) => ({ ...chat, model: null }) });
  }
  appQueryClient.invalidateQueries({ queryKey: MODELS_KEY }).catch(reportException);
  showErrorToast(error);
}

function keepFailure(
  { canvasId, chatId }: ChatOfCanvas,
  failedMessage: FailedMessage,
  update: (chat: ChatState) => ChatState,
): void {
  storeFailedMessage(chatId, failedMessage);
  updateChatState(canvasId, chatId, (chat) => ({ ...update(chat), failedMessage }));
}

function isShownAsUnsent({ canvasId, chatId }: ChatOfCanvas, messageId: string): boolean {
  const chat = getChatState(canvasId, chatId);
  return [...(chat?.messages ?? []), ...(chat?.queuedMessages ?? [])].some(({ id }) => id === messageId);
}

function withSender(message: ChatMessage): ChatMessage {
  const { user } = getDefaultStore().get(sessionAtom);
  return message.role === "user" && !message.user && user ? { ...message, user } : message;
}

function withDismissedPrompts(chatId: string, message: ChatMessage): ChatMessage {
  const prompts = takeDismissedPrompts(chatId);
  if (prompts.length === 0) return message;
  return { ...message, content: [dismissedPromptsText(prompts), ...message.content] };
}

/** Stops the assistant. What waits in the queue is held back until somebody writes again. */
export async function interrupt({ canvasId, chatId }: ChatOfCanvas): Promise<void> {
  const queueHaltedAt = new Date().toISOString();
  updateChatState(canvasId, chatId, (chat) => ({ ...chat, isInterrupting: true, queueHaltedAt }));
  try {
    const { error } = await apiClient.POST("/chats/{chat_id}/interrupt", {
      params: { path: { chat_id: chatId } },
    });
    if (error) throw error;
  } catch (error) {
    updateChatState(canvasId, chatId, (chat) => ({ ...chat, isInterrupting: false, queueHaltedAt: null }));
    showErrorToast(error);
  }
}

/** Drops a message and everything after it. A refusal is thrown. */
export async function discardFrom({ canvasId, chatId }: ChatOfCanvas, messageId: string): Promise<void> {
  const { error } = await apiClient.POST("/chats/{chat_id}/messages_discard", {
    params: { path: { chat_id: chatId } },
    body: { message_id: messageId },
  });
  if (error) throw error;
  updateChatState(canvasId, chatId, (chat) => {
    const place = chat.messages.findIndex(({ id }) => id === messageId);
    return place < 0 ? chat : { ...chat, messages: chat.messages.slice(0, place) };
  });
}

/** Moves a waiting message into the transcript before the service does. Gives the function that takes it back. */
export function showAsSent({ canvasId, chatId }: ChatOfCanvas, entry: QueuedMessage): () => void {
  const before = getChatState(canvasId, chatId);
  const copy: ChatMessage = { ...entry.message, id: newMessageId() };
  updateChatState(canvasId, chatId, (chat) => ({
    ...removeQueuedMessage(chat, entry.id),
    isLoading: chat.isLoading || entry.will_run_agent === true,
    messages: [...chat.messages, copy],
    pendingMessages: [],
    failedMessage: undefined,
    queueHaltedAt: null,
  }));
  return () =>
    updateChatState(canvasId, chatId, (chat) => ({
      ...chat,
      isLoading: chat.isLoading && (before?.isLoading === true || chat.pendingMessages.length > 0),
      messages: chat.messages.filter(({ id }) => id !== copy.id),
      queuedMessages: chat.queuedMessages.some(({ id }) => id === entry.id)
        ? chat.queuedMessages
        : [...chat.queuedMessages, entry],
      queuedMessageRevealAtById: { ...chat.queuedMessageRevealAtById, [entry.id]: 0 },
      queueHaltedAt: before?.queueHaltedAt ?? null,
    }));
}

/** Shows a canvas's new title wherever the canvas is shown. */
export function setTitle(canvasId: string, title: string): void {
  setCanvasState(canvasId, { title });
  updateCachedCanvas(appQueryClient, canvasId, (canvas) => ({ ...canvas, title }));
}
