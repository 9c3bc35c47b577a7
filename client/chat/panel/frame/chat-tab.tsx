/*
 * Draws one chat as a tab, with its options menu beside it. A click, Enter or Space reports the
 * chat's id to `onNavigateToChat`, and which tab is selected comes back from the parent. The props
 * that the tab doesn't use itself go on to `ChatTabMenu`.
 */
import type { KeyboardEvent, SyntheticEvent } from "react";
import type { Chat } from "@/api/types";
import { chatPrivacyIcon } from "@/client/chat/store/chat-modes";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { chatPrivacyDescription } from "./chat-privacy";
import type { ChatRights } from "./chat-rights";
import { chatPanelId, chatTabId } from "./chat-tab-ids";
import { ChatTabMenu } from "./chat-tab-menu";

export interface ChatTabProps {
  readonly chat: Chat;
  /**
   * The selected tab alone is reached with the Tab key and names the panel it controls, as only
   * the chat in view has a panel in the document.
   */
  readonly isSelected: boolean;
  /**
   * The strip has already put in a name for a chat without a title, so this is what people see.
   */
  readonly tabTitle: string;
  /** The colour of the tab's words while it is selected. It tells what the assistant may do in the chat. */
  readonly modeColor: string;
  readonly rights: ChatRights;
  readonly onNavigateToChat: (chatId: string) => void;
  readonly onToggleShared: (event: SyntheticEvent, chat: Chat) => void;
  readonly onArchiveChat: (event: SyntheticEvent, chatId: string) => void;
  readonly onDeleteChat: (event: SyntheticEvent, chat: Chat) => void;
}

export function ChatTab({ chat, isSelected, tabTitle, modeColor, onNavigateToChat, ...menu }: ChatTabProps) {
  // Also ends the accessible name in lower case: a chat titled “Dates” is read as “Dates,
  // private”.
  const privacy = chat.is_shared ? "Shared" : "Private";
  const handleKeyDown = (event: KeyboardEvent) => {
    // Leaves alone keys that were pressed on something inside the tab and merely bubbled up.
    if (event.target !== event.currentTarget || (event.key !== "Enter" && event.key !== " ")) return;
    // On a native button the key's default action is a click, which would navigate a second time.
    event.preventDefault();
    onNavigateToChat(chat.id);
  };
  // The menu is a sibling of the tab, since a button can't stand inside another. The shared group
  // lets hovering or focusing either one reveal the menu's trigger and make room for it.
  return (
    <div role="presentation" className="group/tab relative shrink-0">
      <Tooltip content={`${privacy} · ${chatPrivacyDescription(chat.is_shared)}`}>
        <Button
          role="tab"
          id={chatTabId(chat.id)}
          aria-controls={isSelected ? chatPanelId(chat.id) : undefined}
          aria-selected={isSelected}
          aria-label={`${tabTitle}, ${privacy.toLowerCase()}`}
          tabIndex={isSelected ? 0 : -1}
          variant="ghost"
          size="xs"
          analyticsId="chat-tab"
          analyticsCategory="canvas-chat"
          style={isSelected ? { color: modeColor } : undefined}
          className={cn(
            "focus-visible:-outline-offset-2 h-7 max-w-44 gap-1.5 px-2 font-normal text-sm",
            isSelected
              ? "bg-accent pr-7 font-medium"
              : "text-secondary-foreground group-focus-within/tab:pr-7 group-hover/tab:pr-7",
          )}
          onClick={() => onNavigateToChat(chat.id)}
          onKeyDown={handleKeyDown}
        >
          <Icon
            name={chatPrivacyIcon(chat.is_shared)}
            size={14}
            className={cn("shrink-0", !isSelected && "text-icon-stroke")}
          />
          <span className="truncate">{tabTitle}</span>
        </Button>
      </Tooltip>
      <ChatTabMenu chat={chat} isSelected={isSelected} {...menu} />
    </div>
  );
}
