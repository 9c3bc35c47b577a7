import { perSession } from "@/client/core/session/per-session";

/** The chat whose credits a menu beside the chats has asked for. They open as soon as the chat is there. */
export const chatWithWantedUsage = perSession<string | null>(null);
