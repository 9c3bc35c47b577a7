import type { ChatContentBlock, FileRecord } from "@/api/types";
import type { MessagePart } from "@/client/core/chat/message-part";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";
import type { FailedMessage, UnsentMessage } from "./chat-state";

interface StoredChat {
  readonly canvasId: string;
  readonly chatId: string;
}

const failedMessageKey = (chatId: string): string => `chat-${chatId}-failed-message`;
const unsentMessagesKey = (chatId: string): string => `chat-${chatId}-unsent-messages`;
export const draftKey = (chatId: string): string => `chat-${chatId}-draft`;
/** The skills and files that a draft has besides its text. */
export const draftAdditionsKey = (chatId: string): string => `chat-${chatId}-draft-additions`;
/** The storage keys under which a chat keeps words that the service doesn't have yet. */
const wordKeys = (chatId: string): string[] => [
  draftKey(chatId),
  draftAdditionsKey(chatId),
  unsentMessagesKey(chatId),
];
const writtenChatsKey = (canvasId: string): string => `canvas-${canvasId}-written-chats`;
const initialMessageKey = (chatId: string): string => `chat-${chatId}-initial-message`;

export function readFailedMessage(chatId: string): FailedMessage | undefined {
  return getStorageItem<FailedMessage>({ key: failedMessageKey(chatId) }) ?? undefined;
}

export function storeFailedMessage(chatId: string, failure: FailedMessage | null): void {
  setStorageItem({ key: failedMessageKey(chatId), value: failure });
}

/** The messages that the service hasn't confirmed, of every window. They are still there after a restart. */
export function readUnsentMessages(chatId: string): UnsentMessage[] {
  return getStorageItem<UnsentMessage[]>({ key: unsentMessagesKey(chatId) }) ?? [];
}

export function storeUnsentMessage({ canvasId, chatId }: StoredChat, unsent: UnsentMessage): void {
  const others = readUnsentMessages(chatId).filter(({ message }) => message.id !== unsent.message.id);
  const message = { ...unsent.message, content: unsent.message.content.map(lastingBlock) };
  setStorageItem({ key: unsentMessagesKey(chatId), value: [...others, { ...unsent, message }] });
  noteWords({ canvasId, chatId });
}

export function forgetUnsentMessages(chatId: string, messageIds: readonly string[]): void {
  const left = readUnsentMessages(chatId).filter(({ message }) => !messageIds.includes(message.id));
  setStorageItem({ key: unsentMessagesKey(chatId), value: left.length > 0 ? left : null });
}

/** Remembers that something was written in a chat which the service doesn't have. */
export function noteWords({ canvasId, chatId }: StoredChat): void {
  const chatIds = readChatsWithWords(canvasId);
  if (!chatIds.includes(chatId))
    setStorageItem({ key: writtenChatsKey(canvasId), value: [...chatIds, chatId] });
}

/** The chats of a canvas that hold a draft or unsent messages, also those that are gone by now. */
export function readChatsWithWords(canvasId: string): string[] {
  const chatIds = getStorageItem<string[]>({ key: writtenChatsKey(canvasId) }) ?? [];
  return chatIds.filter((chatId) => wordKeys(chatId).some((key) => key in localStorage));
}

/** Leaves a chat's words where they are, whatever becomes of the chat. */
export function keepWordsInChat({ canvasId, chatId }: StoredChat): void {
  const others = readChatsWithWords(canvasId).filter((id) => id !== chatId);
  setStorageItem({ key: writtenChatsKey(canvasId), value: others.length > 0 ? others : null });
}

/** Drops what was written in a chat with the chat itself. */
export function forgetWords(chat: StoredChat): void {
  for (const key of wordKeys(chat.chatId)) setStorageItem({ key });
  keepWordsInChat(chat);
}

/** Tells of messages that another window has sent or dropped. Gives the function that ends it. */
export function onUnsentMessagesGone(chatId: string, callback: (messageIds: string[]) => void): () => void {
  const idsOf = (text: string | null) =>
    (JSON.parse(text ?? "[]") as UnsentMessage[]).map(({ message }) => message.id);
  const handleStorage = ({ key, oldValue, newValue }: StorageEvent) => {
    if (key !== unsentMessagesKey(chatId)) return;
    const left = new Set(idsOf(newValue));
    callback(idsOf(oldValue).filter((id) => !left.has(id)));
  };
  window.addEventListener("storage", handleStorage);
  return () => window.removeEventListener("storage", handleStorage);
}

/** A picked picture is shown from the page's memory, whose address ends with the page. */
export function withoutPageAddress(file: FileRecord): FileRecord {
  return file.signed_url?.startsWith("blob:") ? { ...file, signed_url: null, image_sizes: null } : file;
}

function lastingBlock(block: ChatContentBlock): ChatContentBlock {
  if (block.type !== "attachment" || block.attachment.type !== "file") return block;
  const { file } = block.attachment;
  return file ? { ...block, attachment: { ...block.attachment, file: withoutPageAddress(file) } } : block;
}

/** What the user wrote before a recording, to be sent together with it. */
export function storeInitialMessage(chatId: string, parts: readonly MessagePart[]): void {
  setStorageItem({ key: initialMessageKey(chatId), value: parts });
}

export function takeInitialMessage(chatId: string): MessagePart[] | null {
  const key = initialMessageKey(chatId);
  const parts = getStorageItem<MessagePart[]>({ key });
  setStorageItem({ key, value: null });
  return parts;
}
