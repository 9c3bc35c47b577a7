/*
 * Offers what the user may do with one chat: switch it between private and shared, archive it or
 * delete it. The entries follow from the rights and from whether the chat is shared now, and each
 * click goes to a callback together with its event, so nothing is changed here.
 */
import type { Chat } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { ChatPrivacyLabel } from "./chat-privacy";
import type { ChatTabProps } from "./chat-tab";

interface ChatTabMenuProps
  extends Pick<ChatTabProps, "rights" | "onToggleShared" | "onArchiveChat" | "onDeleteChat"> {
  readonly chat: Chat;
  /**
   * On other tabs the trigger is transparent until it is hovered, focused or open, and the Tab key
   * passes it by.
   */
  readonly isSelected: boolean;
}

/** Stands over the right edge of a chat's tab. */
export function ChatTabMenu({
  chat,
  isSelected,
  rights,
  onToggleShared,
  onArchiveChat,
  onDeleteChat,
}: ChatTabMenuProps) {
  // Sharing a private chat needs no right; only taking a shared one back does. With
  // `canMakePrivate` false, a private chat still gets the entry and a shared one doesn't.
  const canToggleShared = rights.canMakePrivate || !chat.is_shared;
  // Keeps a trigger from opening an empty menu. That is the case for a shared chat that somebody
  // else began, on a canvas the user can't edit: both rights are false.
  if (!canToggleShared && !rights.canPutAway) return null;
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        aria-label="Chat options"
        size="iconXs"
        tabIndex={isSelected ? 0 : -1}
        analyticsId="chat-overflow-menu"
        analyticsCategory="canvas-chat"
        className={cn(
          "absolute inset-y-0 right-1 my-auto size-5",
          !isSelected &&
            "opacity-0 focus-visible:opacity-100 group-hover/tab:opacity-100 data-popup-open:opacity-100",
        )}
      >
        <Icon name="IconDotGrid1x3Horizontal" size={14} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        {canToggleShared && (
          <DropdownMenuItem
            analyticsId="toggle-shared-chat"
            analyticsCategory="canvas-chat"
            onClick={(event) => onToggleShared(event, chat)}
          >
            <ChatPrivacyLabel isShared={!chat.is_shared}>
              {chat.is_shared ? "Make private" : "Make shared"}
            </ChatPrivacyLabel>
          </DropdownMenuItem>
        )}
        {rights.canPutAway && (
          <>
            <DropdownMenuItem
              analyticsId="archive-chat"
              analyticsCategory="canvas-chat"
              onClick={(event) => onArchiveChat(event, chat.id)}
            >
              <Icon name="IconArchive" />
              Archive
            </DropdownMenuItem>
            <DropdownMenuItem
              variant="danger"
              analyticsId="delete-chat"
              analyticsCategory="canvas-chat"
              onClick={(event) => onDeleteChat(event, chat)}
            >
              <Icon name="IconTrashCan" />
              Delete
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
