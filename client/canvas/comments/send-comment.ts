import type { Chat, CommentAnchor } from "@/api/types";
import { type MentionSharePrompt, toSharePrompt } from "@/client/chat/composer/share-prompt";
import { apiClient } from "@/client/core/api/api-client";
import { appQueryClient } from "@/client/core/api/queries";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { followTyping } from "@/client/core/ui/follow-typing";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { hasMention } from "@/shared/mentions/mention-tokens";

/** The writer's answer to what becomes of a comment that mentions people who can't read the canvas. */
export type ShareAnswer = "share" | "send-only" | "cancel";

interface SentComment {
  readonly canvasId: string;
  /** None yet where the comment begins a thread. */
  readonly thread: Chat | null;
  readonly anchor: CommentAnchor;
  readonly text: string;
  /** The same for each try to send it, so that the service takes it once. */
  readonly idempotencyKey: string;
  readonly onCreate: (thread: Chat) => Promise<void>;
  readonly askToShare: (prompt: MentionSharePrompt) => Promise<ShareAnswer>;
}

/**
 * Sends a comment and says whether it went out. Failures are the caller's; a thread that was created by then stays, so
 * that the next try goes on there.
 */
export async function sendComment(comment: SentComment): Promise<boolean> {
  const { canvasId, text } = comment;
  const thread = comment.thread ?? (await createThread(comment));
  const params = { path: { chat_id: thread.id } };
  const message = { content: [{ type: "text" as const, text }] };

  const pause = followTyping();
  const prompt = hasMention(text) ? await findSharePrompt(thread.id, text) : null;
  if (prompt) await pause();
  const answer = prompt ? await comment.askToShare(prompt) : "send-only";
  if (answer === "cancel") return false;
  const shared = answer === "share" ? prompt : null;
  const users = shared && shared.kind !== "organization" ? shared.usersWithoutAccess : [];
  const groups = shared?.kind === "groups" ? shared.groupsWithoutAccess : [];
  const isForOrganization = shared?.kind === "organization";

  const { error } = await apiClient.POST("/chats/{chat_id}/messages", {
    params,
    body: {
      message,
      idempotency_key: comment.idempotencyKey,
      share_mentioned_user_ids: users.map(({ id }) => id),
      share_mentioned_group_ids: groups.map(({ id }) => id),
      share_with_organization: isForOrganization,
    },
  });
  if (error) throw error;
  if (shared) {
    const { queryKey } = canvasQueryOptions(canvasId);
    appQueryClient.invalidateQueries({ queryKey }, { throwOnError: true }).catch(showErrorToast);
  }
  return true;
}

async function createThread({ canvasId, anchor, onCreate }: SentComment): Promise<Chat> {
  const { data, error } = await apiClient.POST("/chats", {
    body: { canvas_id: canvasId, purpose: "comment_thread", is_shared: true, comment_anchor: anchor },
  });
  if (error) throw error;
  await onCreate(data.data);
  return data.data;
}

async function findSharePrompt(threadId: string, text: string): Promise<MentionSharePrompt | null> {
  const { data, error } = await apiClient.POST("/chats/{chat_id}/messages/preflight", {
    params: { path: { chat_id: threadId } },
    body: { message: { content: [{ type: "text", text }] } },
  });
  if (error) throw error;
  return toSharePrompt(data.data, { text, selectedActions: [], steer: false }, true);
}
