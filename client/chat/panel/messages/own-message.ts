import type { User } from "@/api/types";
import { isLocalMessageId } from "@/client/chat/store/chat-message";

interface MessageAuthorship {
  readonly role: "user" | "assistant";
  readonly user: User | null | undefined;
  readonly runAsUser: User | undefined;
  readonly isSharedChat: boolean;
}

/** Whether the viewer wrote the message. In a private chat nobody else could. */
export function isOwnMessage(
  { role, user, runAsUser, isSharedChat }: MessageAuthorship,
  viewerId: string | undefined,
): boolean {
  if (role !== "user") return false;
  return !user || user.id === viewerId || (!isSharedChat && !runAsUser);
}

/** A message that the service doesn't have yet can't be taken back there. */
export function isMessageEditBlocked(messageId: string): boolean {
  return isLocalMessageId(messageId);
}
