export function chatTabId(chatId: string): string {
  return `chat-tab-${chatId}`;
}

/** The region that a chat's tab controls. */
export function chatPanelId(chatId: string): string {
  return `chat-panel-${chatId}`;
}
