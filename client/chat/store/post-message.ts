import { getDefaultStore } from "jotai";
import { apiClient } from "@/client/core/api/api-client";
import { getErrorMessage, isClientError, isModelDisabledError } from "@/client/core/api/api-error";
import { appQueryClient } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { dismissedPromptsText } from "@/client/core/chat/message-markers";
import { reportException } from "@/client/core/crash-reports/crash-reports";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { updateCachedChat } from "@/client/core/queries/chat-cache";
import { sessionAtom } from "@/client/core/session/session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type ChatOfCanvas, getChatState, updateChatState } from "./canvas-states";
import { asNewest, type ChatMessage } from "./chat-message";
import type { ChatState, FailedMessage, PostMessageOptions } from "./chat-state";
import { forgetUnsentMessages, storeFailedMessage, storeUnsentMessage } from "./chat-storage";
import { takeDismissedPrompts } from "./dismissed-prompts";
import { toChatMessageRequest } from "./message-request";
import { addMessageOptimistically, awaitsAssistant, keepAsUnsent } from "./optimistic-messages";

/** The reason for which the service refuses a message or ends a run whose model an admin switched off. */
export const MODEL_DISABLED_ERROR_CODE = "model_disabled";

/** A message that had no answer for so long is offered for another try, and later ones no longer wait for it. */
export const LONGEST_POST_MS = 20_000;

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
 * whether the service took it; what it didn't take is kept with the chat. Nothing is ever thrown.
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

  const complete = message && asNewest(withDismissedPrompts(chatId, withSender(message)), state.messages);
  // The page may be closed before the service has answered.
  if (complete) storeUnsentMessage({ canvasId, chatId }, { message: complete, options, wasPersisted: false });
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
  const { canvasId, chatId, message } = post;
  const modelBefore = getChatState(canvasId, chatId)?.model ?? null;
  const model = post.llmConfig?.model?.value ?? modelBefore;
  try {
    if (model && model !== modelBefore) await changeModel(post, model);
    const error = await send(post, model);
    if (error) throw new Error("Error while posting a chat message", { cause: error });
  } catch (error) {
    // When only the answer was lost, the chat's stream may have brought the message back already.
    if (!message || isShownAsSent(post, message.id)) {
      fail(post, error, { model, modelBefore });
      reportException(error);
      return false;
    }
  }
  if (message) forgetUnsentMessages(chatId, [message.id]);
  await refreshWhatChanged(post);
  return true;
}

async function changeModel({ canvasId, chatId }: Post, model: string): Promise<void> {
  const { data, error } = await apiClient.PATCH("/chats/{chat_id}", {
    params: { path: { chat_id: chatId } },
    body: { model },
    signal: AbortSignal.timeout(LONGEST_POST_MS),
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
  const request = { params: { path: { chat_id: chatId } }, signal: AbortSignal.timeout(LONGEST_POST_MS) };
  const mode = llmConfig?.mode?.value;
  const chosen = { ...(mode && { mode }), ...(model && { model }) };
  if (!message) {
    return (await apiClient.POST("/chats/{chat_id}/messages_replay", { ...request, body: chosen })).error;
  }
  const { shareMentionedUserIds: users, shareMentionedGroupIds: groups } = options;
  const body = {
    message: toChatMessageRequest(message),
    // Sent again because its answer was lost, it must not stand there twice.
    idempotency_key: message.id,
    ...chosen,
    ...(users?.length && { share_mentioned_user_ids: [...users] }),
    ...(groups?.length && { share_mentioned_group_ids: [...groups] }),
    ...(options.shareWithOrganization && { share_with_organization: true }),
    ...(options.steer && { steer: true }),
  };
  return (await apiClient.POST("/chats/{chat_id}/messages", { ...request, body })).error;
}

async function refreshWhatChanged({ canvasId, message, options }: Post): Promise<void> {
  if (!message) return;
  const { shareWithOrganization, shareMentionedGroupIds, shareMentionedUserIds } = options;
  if (shareWithOrganization || shareMentionedGroupIds?.length || shareMentionedUserIds?.length) {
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
  const { canvasId, chatId, message, options } = post;
  const isModelDisabled = isModelDisabledError(error);
  const failure: FailedMessage = {
    wasPersisted: false,
    // Another try doesn't help with what was refused, such as a message that is too long: its writer must know why.
    ...(isRefusal(error) && { errorMessage: getErrorMessage(error) }),
    ...(isModelDisabled && { errorCode: MODEL_DISABLED_ERROR_CODE }),
  };
  const unsent = message && { ...failure, message, options };
  if (unsent) storeUnsentMessage(post, unsent);
  else storeFailedMessage(chatId, failure);
  updateChatState(canvasId, chatId, (before) => {
    const chat = unsent ? keepAsUnsent(before, unsent) : { ...before, failedMessage: failure };
    return { ...chat, isLoading: isStillWorking(chat, post) };
  });
  if (isModelDisabled) giveUpModel(post, used);
  if (isModelDisabled) showErrorToast(error);
}

function isRefusal(error: unknown): boolean {
  return isClientError(error) || (error instanceof Error && isClientError(error.cause));
}

/** Whether the assistant goes on with something that it was asked before. */
function isStillWorking(chat: ChatState, { wasQueued }: Post): boolean {
  if (chat.queueHaltedAt) return false;
  return awaitsAssistant(chat) || (chat.isAtWork ?? (wasQueued && chat.isLoading));
}

function giveUpModel({ canvasId, chatId }: Post, { model, modelBefore }: UsedModel): void {
  updateChatState(canvasId, chatId, (chat) => (chat.model === model ? { ...chat, model: null } : chat));
  if (modelBefore && modelBefore === model) {
    updateCachedChat(appQueryClient, { chatId, canvasId, updater: (chat) => ({ ...chat, model: null }) });
  }
  appQueryClient.invalidateQueries({ queryKey: MODELS_KEY }).catch(reportException);
}

function isShownAsSent({ canvasId, chatId }: ChatOfCanvas, messageId: string): boolean {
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
