/*
 * Fills a made-up canvas with four chats and renders the message list for each: a conversation,
 * one awaiting its answer, one still loading and an empty one. The data does not travel through
 * props. setCanvasState puts it in the store when the module loads, and the provider and list get
 * only the canvas and chat ids, so the store must be filled before the first render.
 */
import type { ChatContentBlock, ChatMessage, User } from "@/api/types";
import { ChatComposerProvider } from "@/client/chat/composer/chat-composer-provider";
import { ChatMessageList } from "@/client/chat/panel/messages/chat-message-list";
import { setCanvasState } from "@/client/chat/store/canvas-states";
import type { ChatState } from "@/client/chat/store/chat-state";
import { createChatState } from "@/client/chat/store/create-chat-state";
import {
  makeCompactionMessage,
  makeInterruptMessage,
  makeModelFallbackMessage,
} from "@/client/core/chat/message-markers";
import { Specimen } from "@/client/gallery/specimen";
import { HOUR_MS } from "@/shared/durations";

/**
 * 26 hours back leaves room for the whole conversation: the last message, at index 6, falls 7.2
 * hours after the start and so about 19 hours before loading.
 */
const START_MS = Date.now() - 26 * HOUR_MS;

const ben: User = { id: "user_ben", type: "user", full_name: "Ben Okafor", email: "ben@example.com" };
const freya: User = { id: "user_freya", type: "user", full_name: "Freya Lind", email: "freya@example.com" };

/**
 * One index step is 1.2 hours. Fractions place messages close together: 0.1 is 7.2 minutes.
 */
const at = (index: number) => new Date(START_MS + index * 1.2 * HOUR_MS).toISOString();
const text = (words: string): ChatContentBlock => ({ type: "text", text: words });

/**
 * The index gives both the id and the time, so no two messages may share one. Fields in more are
 * spread last and would replace the earlier ones of the same name.
 */
function said(index: number, role: ChatMessage["role"], content: ChatContentBlock[], more = {}): ChatMessage {
  return { id: `message_${index}`, role, created_at: at(index), content, ...more };
}

/**
 * Kept in order of time by rising indexes. The tool result refers to the search by the id "call",
 * and its stop_ms is 7.5 minutes after the start, 18 seconds after the message that made the call.
 * The three marker messages take a time and an id of their own instead of going through said.
 */
const messages: ChatMessage[] = [
  said(0, "user", [text("Turn the open questions into issues and give each an owner.")]),
  said(0.1, "assistant", [
    { type: "thinking", thinking: "The plan names three questions without an owner." },
    { type: "tool_use", id: "call", name: "search", input: { tool_caption: "Searching Linear" } },
  ]),
  said(0.2, "tool", [{ type: "tool_result", tool_use_id: "call", content: [], stop_ms: START_MS + 450_000 }]),
  said(
    0.3,
    "assistant",
    [
      text(
        "I found three questions without an owner. Two have issues already, so I only proposed a new one for the **status page**. It stands under the document; accept it when it reads right.\n\nRun `npm start` to see the draft.",
      ),
    ],
    {
      can_react: true,
      reactions: { "🎉": ["user_ben", "user_freya"], "👀": ["korvel"] },
      reactions_version: 1,
    },
  ),
  said(1, "user", [text("Who looks after the status page?")], { user: ben }),
  said(2, "user", [text("I do, from Monday on.")], { user: freya, invoked_by_user: ben }),
  makeInterruptMessage(at(3), "interrupt", ben),
  makeModelFallbackMessage(at(4), "fallback", "fjord-scholar", "fjord-swift"),
  makeCompactionMessage(at(5), "compaction", "Three questions had no owner; one is new."),
  said(6, "user", [
    { type: "attachment", attachment: { type: "skill", canvas_id: "canvas", skill_name: "Release notes" } },
    text("Write them down, please."),
  ]),
];

/**
 * Each entry holds only what differs from a fresh chat. "On its way" sets nothing, so it shows
 * what createChatState gives by default, while "Empty" differs from it by a null historyCursor
 * alone.
 */
const states: readonly [title: string, chatId: string, chat: Partial<ChatState>][] = [
  ["A conversation", "chat_talk", { messages, isShared: true, historyCursor: null }],
  ["The assistant has just been asked", "chat_asked", { messages, isLoading: true, historyCursor: null }],
  ["On its way", "chat_loading", {}],
  ["Empty", "chat_empty", { historyCursor: null }],
];

const CANVAS_ID = "canvas_gallery";
// Spreading chat after the fresh state lets the listed fields win, as with isShared in the first
// entry. Each chat is stored under the same id that the component later passes as chatId.
setCanvasState(CANVAS_ID, {
  id: CANVAS_ID,
  chats: Object.fromEntries(
    states.map(([, id, chat]) => [id, { ...createChatState({ id, is_shared: false }), ...chat }]),
  ),
});

/**
 * Older messages are never offered or fetched, so loadOlder can be an empty function.
 */
const NO_HISTORY = { canLoadOlder: false, isLoading: false, loadOlder: () => {} };

/**
 * The fixed height gives each list a bounded box to scroll in; flex-nowrap and items-stretch make
 * the list fill it.
 */
function ChatMessages() {
  return (
    <>
      {states.map(([title, chatId]) => (
        <Specimen
          key={chatId}
          title={title}
          className="h-[560px] w-full max-w-[400px] flex-nowrap items-stretch"
        >
          <ChatComposerProvider canvasId={CANVAS_ID} chatId={chatId}>
            <ChatMessageList
              canvas={{ id: CANVAS_ID, type: "detailed" }}
              chatId={chatId}
              olderHistory={NO_HISTORY}
            />
          </ChatComposerProvider>
        </Specimen>
      ))}
    </>
  );
}

export default { title: "Chat messages", view: ChatMessages };
