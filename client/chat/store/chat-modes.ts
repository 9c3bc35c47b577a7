import type { Chat, ChatMode } from "@/api/types";
import type { IconName } from "@/client/kit/icons/registry";

export const SHARED_CHAT_DESCRIPTION = "Everyone with access to this canvas can read it and write in it";
export const PRIVATE_CHAT_DESCRIPTION = "Only you can read it";

interface ChatModeConfig {
  /** The colour of the chat's tab while it is selected. */
  readonly color: string;
  /** Stands under the composer. */
  readonly chatPrivacyNote: string;
}

const chatModeConfigs: Readonly<Record<ChatMode, ChatModeConfig>> = {
  read_write: { color: "var(--color-foreground)", chatPrivacyNote: "Korvel can change this canvas" },
  read_only: { color: "var(--color-link)", chatPrivacyNote: "Korvel answers and changes nothing" },
};

/** Nothing for a mode that this version doesn't know. */
export function getChatModeConfig({ mode = "read_write" }: Pick<Chat, "mode">): ChatModeConfig | undefined {
  return Object.hasOwn(chatModeConfigs, mode) ? chatModeConfigs[mode] : undefined;
}

/** What the assistant may do for somebody: never more than they may themselves. */
export function chatPrivacyNote(chat: Pick<Chat, "mode">, canEditCanvas: boolean): string | undefined {
  const config = getChatModeConfig(chat);
  const isHeldBack = !canEditCanvas && config === chatModeConfigs.read_write;
  return isHeldBack ? "Korvel can read this canvas for you, not change it" : config?.chatPrivacyNote;
}

export function chatPrivacyIcon(isShared: boolean): IconName {
  // Three heads run together at the size of a tab's icon.
  return isShared ? "IconPeopleGroup2" : "IconLock";
}
