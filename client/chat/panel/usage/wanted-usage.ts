import { atom } from "jotai";

/** The chat whose credits a menu beside the chats has asked for. They open as soon as the chat is there. */
export const chatWithWantedUsage = atom<string | null>(null);
