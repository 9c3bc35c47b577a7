import { useEffect } from "react";
import { getLoadingChats, onLoadingChatsChange } from "@/client/chat/store/canvas-states";
import { followChat } from "./follow-chat";

/** A chat is followed that much longer: its title, for one, may come after the last words of an answer. */
const LINGER_MS = 3_000;

/**
 * Keeps chats live in which the assistant works while people look at something else, so that its work shows and ends
 * everywhere. Mounted once in a window.
 */
export function FollowBusyChats() {
  useEffect(followBusyChats, []);
  return null;
}

function followBusyChats(): () => void {
  const followed = new Map<string, () => void>();
  let timer: ReturnType<typeof setTimeout> | undefined;

  const takeUp = () => {
    for (const chat of getLoadingChats()) {
      if (!followed.has(chat.chatId)) followed.set(chat.chatId, followChat(chat));
    }
  };

  const letGo = () => {
    const busy = new Set(getLoadingChats().map(({ chatId }) => chatId));
    for (const [chatId, unfollow] of followed) {
      if (busy.has(chatId)) continue;
      followed.delete(chatId);
      unfollow();
    }
    takeUp();
  };

  const update = () => {
    takeUp();
    clearTimeout(timer);
    timer = setTimeout(letGo, LINGER_MS);
  };

  update();
  const unsubscribe = onLoadingChatsChange(update);
  return () => {
    unsubscribe();
    clearTimeout(timer);
    for (const unfollow of followed.values()) unfollow();
  };
}
