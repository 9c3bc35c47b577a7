import type { SkillAction } from "@/client/chat/composer/field/composer-action";
import { hasSendableContent } from "@/client/chat/composer/field/sendable-content";
import { getChatState } from "@/client/chat/store/canvas-states";
import { type ChatMessage, newMessageId } from "@/client/chat/store/chat-message";
import type { PostMessageOptions } from "@/client/chat/store/chat-state";
import { buildUserChatMessage } from "@/client/chat/store/message-parts";
import { toChatMessageRequest } from "@/client/chat/store/message-request";
import { canvasChatActions } from "@/client/chat/store/use-post-canvas-message";
import { apiClient } from "@/client/core/api/api-client";
import { isNotFoundError } from "@/client/core/api/api-error";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { followTyping } from "@/client/core/ui/follow-typing";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { hasMention } from "@/shared/mentions/mention-tokens";
import type { ChatDraft, EditedMessage, SentContent } from "./chat-draft";
import { composedMessageParts } from "./message-parts";
import { toSharePrompt } from "./share-prompt";
import { parseSlashCommand } from "./slash-command";

export interface SendOptions extends PostMessageOptions {
  readonly selectedActions?: readonly SkillAction[];
  /** The writer has decided already what becomes of mentions that don't reach. */
  readonly skipMentionPreflight?: boolean;
  /** The attachments, skills and edit that go with the text, for a message whose sending was held back. */
  readonly content?: Omit<SentContent, "text"> | undefined;
}

/**
 * Sends what stands in a chat's composer. The result says whether it was handed on: sent, queued, put in place of an
 * earlier message, or run as a command. Everything keeps to the chat in which it began.
 */
export async function sendChatMessage(
  draft: ChatDraft,
  text: string,
  options: SendOptions = {},
): Promise<boolean> {
  // While one message waits for an answer of the service, a second Enter would send the same again.
  if (draft.get().isSending) return false;
  draft.update({ isSending: true });
  try {
    return await send(draft, text, options);
  } catch (error) {
    showErrorToast(error);
    return false;
  } finally {
    draft.update({ isSending: false });
  }
}

async function send(draft: ChatDraft, text: string, options: SendOptions): Promise<boolean> {
  const { canvasId, chatId } = draft;
  const { selectedActions = [], skipMentionPreflight = false } = options;
  const chat = getChatState(canvasId, chatId);
  const content = options.content ?? { attachments: draft.attachments.get(), edited: draft.get().edited };
  const { attachments, edited } = content;
  const attachmentCount = attachments.length;
  if (!chat || !hasSendableContent({ text, attachmentCount, selectedActions, trimText: true })) return false;

  const command = parseSlashCommand(text, {
    attachmentCount: attachments.filter(({ type }) => type !== "canvas_annotation").length,
    selectedActionCount: selectedActions.length,
    isEditing: edited !== null,
  });
  if (command === "usage") {
    draft.update({ isUsageOpen: true, text: "" });
    return true;
  }
  if (command === "compact" && chat.isLoading) {
    showErrorToast("You can't compact while Korvel is working.");
    return false;
  }
  if (draft.get().isUsageOpen) draft.update({ isUsageOpen: false });

  const parts = composedMessageParts(text.trim() === "" ? "" : text, attachments, selectedActions);
  if (parts.length === 0) return false;
  const message = buildUserChatMessage(newMessageId(), parts);

  if (!skipMentionPreflight && hasMention(text)) {
    const pause = followTyping();
    const { data, error } = await apiClient.POST("/chats/{chat_id}/messages/preflight", {
      params: { path: { chat_id: chatId } },
      body: { message: toChatMessageRequest(message) },
    });
    if (error) throw error;
    const held = { text, selectedActions, steer: options.steer ?? false, content };
    const sharePrompt = toSharePrompt(data.data, held, chat.isShared);
    if (sharePrompt) {
      await pause();
      draft.update({ sharePrompt });
      return false;
    }
  }

  if (edited && !(await replaceEdited(draft, edited, message, options))) return false;
  if (edited?.kind !== "queued") {
    const { steer, shareMentionedUserIds = [], shareMentionedGroupIds = [], shareWithOrganization } = options;
    // A failure is kept with the chat, whose view offers another try.
    void canvasChatActions(canvasId).postCanvasMessage(
      chatId,
      message,
      { mode: draft.get().responseMode },
      {
        steer: steer ?? false,
        shareMentionedUserIds,
        shareMentionedGroupIds,
        shareWithOrganization: shareWithOrganization ?? false,
      },
    );
  }
  draft.clearSent({ text, ...content });
  return true;
}

/** Makes room for the new form of a message. False when that one is gone: its writer decides whether to send a new one. */
async function replaceEdited(
  draft: ChatDraft,
  edited: EditedMessage,
  message: ChatMessage,
  options: SendOptions,
): Promise<boolean> {
  try {
    if (edited.kind === "queued") await replaceQueuedMessage(draft, edited, message, options);
    if (edited.kind === "sent") {
      await canvasChatActions(draft.canvasId).discardMessages(draft.chatId, edited.id);
    }
    return true;
  } catch (error) {
    if (!isNotFoundError(error)) throw error;
    if (draft.get().edited === edited) draft.update({ edited: { ...edited, kind: "gone" } });
    return false;
  }
}

async function replaceQueuedMessage(
  { canvasId, chatId, get }: ChatDraft,
  { id }: EditedMessage,
  message: ChatMessage,
  options: SendOptions,
): Promise<void> {
  const { shareMentionedUserIds = [], shareMentionedGroupIds = [], shareWithOrganization = false } = options;
  const mode = get().responseMode?.value;
  const { error } = await apiClient.PUT("/chats/{chat_id}/queued_messages/{queued_message_id}", {
    params: { path: { chat_id: chatId, queued_message_id: id } },
    body: {
      message: toChatMessageRequest(message),
      model: getChatState(canvasId, chatId)?.model ?? null,
      ...(mode && { mode }),
      share_mentioned_user_ids: [...shareMentionedUserIds],
      share_mentioned_group_ids: [...shareMentionedGroupIds],
      share_with_organization: shareWithOrganization,
    },
  });
  if (error) throw error;
  if (shareWithOrganization || shareMentionedGroupIds.length + shareMentionedUserIds.length > 0) {
    void appQueryClient.invalidateQueries({ queryKey: canvasQueryOptions(canvasId).queryKey });
  }
}

/** Sends the message that the share prompt held back, with or without sharing the canvas. */
export async function resolveMentionSharePrompt(
  draft: ChatDraft,
  { confirm }: { readonly confirm: boolean },
): Promise<void> {
  const { sharePrompt } = draft.get();
  if (!sharePrompt) return;
  draft.update({ sharePrompt: null });
  const { kind, text, selectedActions, steer, content } = sharePrompt;
  const users = kind === "organization" ? [] : sharePrompt.usersWithoutAccess;
  const groups = kind === "groups" ? sharePrompt.groupsWithoutAccess : [];
  await sendChatMessage(draft, text, {
    selectedActions,
    steer,
    content,
    skipMentionPreflight: true,
    shareMentionedUserIds: confirm ? users.map(({ id }) => id) : [],
    shareMentionedGroupIds: confirm ? groups.map(({ id }) => id) : [],
    shareWithOrganization: confirm && kind === "organization",
  });
}
