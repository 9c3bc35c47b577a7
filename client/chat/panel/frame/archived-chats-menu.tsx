/*
 * Offers a canvas's archived chats in a dropdown menu behind an icon button. It keeps no list of
 * its own: choosing a chat passes its id to the caller, and the entry stays until the caller hands
 * in a list without it.
 */
import type { Chat } from "@/api/types";
import { chatPrivacyIcon } from "@/client/chat/store/chat-modes";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface ArchivedChatsMenuProps {
  readonly archivedChats: readonly Chat[];
  /**
   * Called once per choice with the id of the chat; bringing it back is the caller's part.
   */
  readonly onUnarchiveChat: (chatId: string) => void;
}

/** Lists a canvas's archived chats and brings them back. */
export function ArchivedChatsMenu({ archivedChats, onUnarchiveChat }: ArchivedChatsMenuProps) {
  // With nothing archived there is no button either, so it goes away once the last chat has been
  // taken out of the list.
  if (archivedChats.length === 0) return null;
  // Entries keep the order of the list they came in. A chat without a title, or with an empty one,
  // appears as "New chat", and its icon tells whether it is shared.
  return (
    <DropdownMenu>
      <Tooltip content="Archived chats">
        <DropdownMenuTrigger
          aria-label="Archived chats"
          size="iconXs"
          analyticsId="archive-chats"
          analyticsCategory="canvas-chat"
        >
          <Icon name="IconArchive" />
        </DropdownMenuTrigger>
      </Tooltip>
      <DropdownMenuContent align="end" className="max-w-72">
        {archivedChats.map((chat) => (
          <DropdownMenuItem
            key={chat.id}
            analyticsId="restore-chat"
            analyticsCategory="canvas-chat"
            onSelect={() => onUnarchiveChat(chat.id)}
          >
            <Icon name={chatPrivacyIcon(chat.is_shared)} />
            <span className="truncate">{chat.title || "New chat"}</span>
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
