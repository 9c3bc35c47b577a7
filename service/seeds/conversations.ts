/*
 * Fills the store with chats that already have a history. Short lists of messages are written with
 * small helpers, and sowChat turns any such list into a chat record and numbered log entries with
 * rising times. The comment seeds use sowChat too. Only the canvas of the long chats is sown here;
 * the other chats attach by id to canvases from the library.
 */
import type { ServiceContext } from "../context";
import { chatLog, type MessageEntry, type StoredBlock } from "../records/chat-log";
import { type ChatRecord, chats, newChat } from "../records/chats";
import type { Store } from "../store/store";
import { type CanvasSeed, canvasId, EVERYONE, SOWN_AT, sowCanvas } from "./canvas-seed";
import { LAUNCH_PLAN, PRICING_QUESTIONS } from "./library";
import { longTalk } from "./long-talk";

export const YEAR_OF_QUESTIONS = canvasId("yearofquestions");
/** The chat of 1,000 messages. */
export const YEAR_CHAT = "chat_yearofquestions";
const SUPPORT_CHAT = "chat_supportweek";

/**
 * 90 seconds, so the last of 1,000 messages comes 999 * 90 seconds after the first, just under 25
 * hours later.
 */
const MESSAGE_GAP_MS = 90_000;

const CANVAS: CanvasSeed = {
  id: YEAR_OF_QUESTIONS,
  title: "A year of questions",
  creator_id: "user_ben",
  folder: "folder_product",
  updated_at: "2026-12-20T17:00:00.000Z",
  content: "What we asked along the way stands in the chats beside this page.\n",
};

/**
 * Role and content are required; any other field of an entry may be given to replace the default
 * that sowChat sets.
 */
type Said = Pick<MessageEntry, "role" | "content"> & Partial<MessageEntry>;

const text = (words: string): StoredBlock => ({ type: "text", text: words });
/**
 * more comes last, so it can add reactions or invoked_by_user_id, and could even replace the user
 * or the content.
 */
export const by = (user_id: string, words: string, more: Partial<MessageEntry> = {}): Said => ({
  role: "user",
  user_id,
  content: [text(words)],
  ...more,
});
const answer = (words: string, more: Partial<MessageEntry> = {}): Said => ({
  role: "assistant",
  content: [text(words)],
  ...more,
});

/**
 * reactions maps an emoji to the ids of those who chose it. reactions_version matches the number
 * of choices: two thumbs and one party make 3.
 */
const DATE_QUESTION: Said[] = [
  by("user_ana", "Does 14 March still hold?"),
  answer("Yes. Only the Spanish texts of the invitation are missing, and they need two days.", {
    reactions: { "👍": ["user_ana", "user_ben"], "🎉": ["korvel"] },
    reactions_version: 3,
  }),
  by("user_ben", "Then I tell the status page people today. <user:user_ana/Ana%20Ruiz> fine with you?"),
  by("user_ana", "Please do.", { reactions: { "🙏": ["user_ben"] }, reactions_version: 1 }),
  answer("I noted it: Ben informs the status page team today."),
];

const OLD_IMPORTER: Said[] = [
  by("user_ana", "How many teams still use the old importer?"),
  answer("Seven of forty. Five of them write that they only wait for a quiet afternoon."),
];

/**
 * The message belongs to user_ben, but invoked_by_user_id names user_ana as the one who started
 * it.
 */
const ON_BEHALF: Said[] = [
  by("user_ben", "Collect what customers said about prices this week.", { invoked_by_user_id: "user_ana" }),
  answer("Three of them would pay more for fewer limits. Nobody asked for a cheaper plan."),
];

const RETIRED_MODEL: Said[] = [
  by("user_ana", "What does a team of five pay that only takes notes?"),
  answer("With today's prices 40 euros a month."),
];

/** Puts a chat with what was said in it, a message every minute and a half. */
export function sowChat(
  store: Store,
  chat: Partial<ChatRecord> & Pick<ChatRecord, "canvas_id" | "creator_id">,
  said: readonly Said[],
): void {
  // The chat's own fields win over the fixed time. id and created_at are read from what put
  // returns, so a chat may come without either.
  const { id, created_at } = chats(store).put(newChat({ created_at: SOWN_AT, ...chat }));
  said.forEach((message, index) => {
    // The second message of chat_weekendmail becomes message_weekendmail0001. The id has to begin
    // with chat_, as that many characters are cut off. Four digits keep up to 10,000 messages in
    // order when ids are sorted as text.
    chatLog(store).put({
      id: `message_${id.slice("chat_".length)}${String(index).padStart(4, "0")}`,
      chat_id: id,
      created_at: new Date(Date.parse(created_at) + index * MESSAGE_GAP_MS).toISOString(),
      kind: "message",
      user_id: null,
      invoked_by_user_id: null,
      queued_message_id: null,
      reactions: {},
      reactions_version: 0,
      ...message,
    });
  });
}

/** Chats with a past: long ones, one of two people, an archived one, one run for somebody else. */
export function seedConversations({ store }: ServiceContext): void {
  const sow = (chat: Parameters<typeof sowChat>[1], said: Said[]) => sowChat(store, chat, said);
  const shared = { creator_id: "user_ana", is_shared: true };

  store.transaction(() => {
    // The grant opens the canvas to the organization. sowCanvas also puts a chat of its own, so
    // this page has three chats in the end.
    sowCanvas(store, { ...CANVAS, grants: [EVERYONE] });
    const year = { canvas_id: YEAR_OF_QUESTIONS, ...shared };
    sow({ ...year, id: YEAR_CHAT, title: "The whole year" }, longTalk(1000));
    sow({ ...year, id: SUPPORT_CHAT, title: "A week of support" }, longTalk(300));

    // No id is given for these chats, so each takes the one that its new record brings.
    const launch = { canvas_id: LAUNCH_PLAN, ...shared };
    sow({ ...launch, title: "Does the date hold?" }, DATE_QUESTION);
    sow({ ...launch, title: "Old importer", archived_at: "2026-12-11T10:00:00.000Z" }, OLD_IMPORTER);

    const pricing = { canvas_id: PRICING_QUESTIONS, ...shared };
    sow({ ...pricing, title: "What customers say" }, ON_BEHALF);
    sow({ ...pricing, title: "A team of five", model: "fjord-scholar" }, RETIRED_MODEL);
  });
}
