/*
 * Puts the difference between private and shared chats into words, for a tab's tooltip and for the
 * menu entry that switches between them.
 */
import {
  chatPrivacyIcon,
  PRIVATE_CHAT_DESCRIPTION,
  SHARED_CHAT_DESCRIPTION,
} from "@/client/chat/store/chat-modes";
import { Icon } from "@/client/kit/icons/icon";

export function chatPrivacyDescription(isShared: boolean): string {
  return isShared ? SHARED_CHAT_DESCRIPTION : PRIVATE_CHAT_DESCRIPTION;
}

interface ChatPrivacyLabelProps {
  /**
   * Need not be the chat's present state: the tab menu passes the opposite, so the text tells what
   * a click brings.
   */
  readonly isShared: boolean;
  readonly children: string;
}

/** Says in a menu what a private or a shared chat means. */
export function ChatPrivacyLabel({ isShared, children }: ChatPrivacyLabelProps) {
  return (
    <>
      <Icon name={chatPrivacyIcon(isShared)} className="mt-0.5 self-start" />
      <span className="flex max-w-60 flex-col">
        {children}
        <span className="text-muted-foreground text-xs">{chatPrivacyDescription(isShared)}</span>
      </span>
    </>
  );
}
