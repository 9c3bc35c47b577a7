/*
 * Draws the row of chat tabs, followed by the menus for a new chat and for archived ones. The open
 * chats come from the parent, the archived ones from a query of their own. `useChatTabActions`
 * supplies what a click does, and `chatRights` decides for each chat what is offered. The arrow
 * keys only move the focus; the focused tab opens its chat itself.
 */
import { useQuery } from "@tanstack/react-query";
import { type KeyboardEvent, useEffect } from "react";
import type { Canvas, Chat } from "@/api/types";
import { getChatModeConfig } from "@/client/chat/store/chat-modes";
import { isAutomationCanvasType } from "@/client/core/canvas/canvas-type";
import { chatListQueryOptions } from "@/client/core/queries/chats";
import { useSession } from "@/client/core/session/session";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { OwnedTabs } from "@/client/kit/tabs/owned-tabs";
import { ArchivedChatsMenu } from "./archived-chats-menu";
import { chatRights } from "./chat-rights";
import { ChatTab } from "./chat-tab";
import { chatTabId } from "./chat-tab-ids";
import { NewChatMenu } from "./new-chat-menu";
import { useChatTabActions } from "./use-chat-tab-actions";

interface ChatTabStripProps {
  /** In the order of their tabs. */
  readonly nonArchivedChats: readonly Chat[];
  /**
   * May name a chat that isn't in the list; then no tab is selected and nothing is scrolled.
   */
  readonly selectedChatId: string | undefined;
  readonly canvasId: string;
  readonly canvasType: Canvas["canvas_type"];
  /** Whether others' chats may be put away too. */
  readonly canEdit: boolean;
}

/** The chats of a canvas as tabs, with the ways to begin one and to bring one back. */
export function ChatTabStrip({
  nonArchivedChats,
  selectedChatId,
  canvasId,
  canvasType,
  canEdit,
}: ChatTabStripProps) {
  const { user } = useSession();
  const { data: archived } = useQuery(chatListQueryOptions(canvasId, true));
  // Bringing back belongs to the archive menu alone. The other actions are spread onto each tab,
  // so their names must match the props of `ChatTab`.
  const { onUnarchiveChat, ...tabActions } = useChatTabActions(canvasId, nonArchivedChats);
  const selectedPlace = nonArchivedChats.findIndex(({ id }) => id === selectedChatId);
  // Depends on the place as well as the id, so a selected tab that moves within the row is brought
  // back into view. "nearest" leaves a tab that is already visible where it is.
  useEffect(() => {
    if (selectedPlace < 0 || !selectedChatId) return;
    document
      .getElementById(chatTabId(selectedChatId))
      ?.scrollIntoView({ block: "nearest", inline: "nearest" });
  }, [selectedPlace, selectedChatId]);

  // Counts as empty while the query has no data, so a canvas with only archived chats shows no row
  // until they arrive.
  const archivedChats = archived?.data ?? [];
  if (nonArchivedChats.length + archivedChats.length === 0) return null;
  return (
    <div className="flex min-h-11 shrink-0 items-center gap-1 border-border border-b px-2">
      <FadeScroll
        axis="x"
        fadeDistance="xl"
        onKeyDown={moveFocus}
        className="-my-1 flex min-w-0 flex-1 scroll-px-8 gap-1 px-0.5 py-1 [scrollbar-width:none]"
      >
        <OwnedTabs label="Chats" tabIds={nonArchivedChats.map(({ id }) => chatTabId(id))} />
        {nonArchivedChats.map((chat) => (
          <ChatTab
            key={chat.id}
            chat={chat}
            isSelected={chat.id === selectedChatId}
            tabTitle={chat.title || untitledChat(chat, canvasType)}
            modeColor={modeColor(chat)}
            rights={chatRights(chat, user, canEdit)}
            {...tabActions}
          />
        ))}
      </FadeScroll>
      <NewChatMenu canvasId={canvasId} />
      <ArchivedChatsMenu
        archivedChats={archivedChats.filter((chat) => chatRights(chat, user, canEdit).canPutAway)}
        onUnarchiveChat={onUnarchiveChat}
      />
    </div>
  );
}

function untitledChat({ mode }: Chat, canvasType: Canvas["canvas_type"]): string {
  const isBuilder = isAutomationCanvasType({ canvas_type: canvasType }) && mode === "read_write";
  return isBuilder ? "Automation builder" : "New chat";
}

/**
 * Throws while rendering for a mode without a config. The boundary around the strip in
 * `CanvasChat` catches it and shows a notice in place of the tabs.
 */
function modeColor(chat: Chat): string {
  const config = getChatModeConfig(chat);
  if (!config) throw new Error(`Unknown chat mode: ${chat.mode}`);
  return config.color;
}

/** The arrow keys walk along the tabs. */
function moveFocus(event: KeyboardEvent<HTMLElement>): void {
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')];
  const place = tabs.indexOf(event.target as HTMLElement);
  // Both ends wrap around. With three tabs, ArrowRight on the last gives 3 % 3 = 0, the first;
  // ArrowLeft on the first gives -1 % 3 = -1, which `at` reads as the last.
  const next = { ArrowLeft: place - 1, ArrowRight: place + 1, Home: 0, End: tabs.length - 1 }[event.key];
  // The place is -1 when the key was pressed on something other than a tab, such as a tab's menu
  // button. That and other keys keep their usual effect.
  if (place < 0 || next === undefined) return;
  event.preventDefault();
  tabs.at(next % tabs.length)?.focus();
}
