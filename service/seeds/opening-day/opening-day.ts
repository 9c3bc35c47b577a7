/*
 * Builds the canvas for opening day and everything its chat refers to, then writes the chat
 * itself. Control runs from the canvas to its versions, files, attachment and action item, because
 * the talk needs the ids of those records before its steps can be composed. Each step then becomes
 * a chat entry whose id and time follow from its position. A side chat and two usage records
 * complete the picture, all in one transaction.
 */
import { newItem } from "../../action-items/new-item";
import type { ServiceContext } from "../../context";
import { documentStateFromMarkdown } from "../../documents/canvas-text";
import { addVersion } from "../../documents/versions";
import { actionItems } from "../../records/action-items";
import { canvasAttachments } from "../../records/canvas-attachments";
import { type ChatEntry, chatLog, showFilesOf } from "../../records/chat-log";
import { chats, chatsOf, newChat } from "../../records/chats";
import { recordUsage } from "../../records/usage";
import { canvasId, EVERYONE, sowCanvas } from "../canvas-seed";
import { by, sowChat } from "../conversations";
import { NORTHWIND } from "../northwind";
import { sowOpeningDayFiles } from "./opening-day-files";
import { openingDayTalk, type Step } from "./opening-day-talk";

export const OPENING_DAY = canvasId("openingday");
/** Holds one of everything that can stand in a chat. */
export const OPENING_DAY_CHAT = "chat_openingday";

const BEGUN_AT = "2026-11-08T09:00:00.000Z";
/**
 * Forty seconds between steps: index 10 falls at 09:06:40.
 */
const STEP_MS = 40_000;

const FIRST_TEXT = "Opening day is on **14 March** in the old harbour hall.\n";
/**
 * Extends the first text, so the second version reads as an addition to the first. The canvas is
 * sown with this same text and thus agrees with its latest version.
 */
const TEXT = `${FIRST_TEXT}
| When | What |
| --- | --- |
| 10:00 | Doors |
| 11:00 | Welcome |
| 11:10 | First canvases |

Two guests stand until the coffee break.
`;

/** A canvas whose chat has one of everything in it. */
export function seedOpeningDay(service: ServiceContext): void {
  const { store, clock } = service;
  const made = { canvas_id: OPENING_DAY, title: "Opening day", author_id: "user_ana" };
  store.transaction(() => {
    sowCanvas(store, {
      id: OPENING_DAY,
      title: made.title,
      creator_id: made.author_id,
      grants: [EVERYONE],
      updated_at: BEGUN_AT,
      content: TEXT,
    });
    // Clears whatever chats the canvas has by now, so that the one put next, with its known id, is
    // the only one at this point.
    for (const { id } of chatsOf(store, OPENING_DAY)) chats(store).remove(id);
    const chat = { canvas_id: OPENING_DAY, creator_id: "user_ana", created_at: BEGUN_AT, is_shared: true };
    chats(store).put(newChat({ ...chat, id: OPENING_DAY_CHAT, title: "Everything for the day" }));

    // The user's short text goes in first and the assistant's longer one second. Both have the
    // same modified_at, so the time does not tell them apart.
    const versions = [FIRST_TEXT, TEXT].map((text, index) => {
      const version = { ...made, source: index === 0 ? "user" : "assistant", modified_at: BEGUN_AT } as const;
      return addVersion(store, version, [documentStateFromMarkdown(text)], text);
    });
    const files = sowOpeningDayFiles(service);
    // Needs the stored speech for its file id. Version 1 is also what the talk names when it shows
    // this file.
    const speech = canvasAttachments(store).put({
      id: "attachment_welcomespeech",
      canvas_id: OPENING_DAY,
      file_id: files.welcome.id,
      name: files.welcome.filename,
      author_id: "user_ana",
      source: "assistant",
      version: 1,
      created_at: BEGUN_AT,
      updated_at: BEGUN_AT,
    });
    // The same id stands on the record and inside the item. The location is set after newItem's
    // values so that it holds whatever they contain.
    const change = actionItems(store).put({
      id: "action_item_opening_day",
      canvas_id: OPENING_DAY,
      chat_id: OPENING_DAY_CHAT,
      item: {
        ...newItem(
          "action_item_opening_day",
          {
            type: "issue_create",
            title: "Test the microphones in the hall",
            description: "The rehearsal had an echo in the last row.",
            team_with_properties: { team_key: "PLT", state: "Todo", labels: [] },
            priority: "high",
          },
          BEGUN_AT,
        ),
        display_location: "chat",
      },
    });
    // The entry is stored before its files are shown, one step after the other in the order of the
    // talk.
    for (const [index, step] of openingDayTalk({ files, versions, change, speechId: speech.id }).entries()) {
      const entry = entryOf(step, index);
      chatLog(store).put(entry);
      showFilesOf(store, entry);
    }
    // Takes canvas, creator, time and sharing from the main chat and differs in id, title and
    // parent.
    sowChat(
      store,
      { ...chat, id: "chat_openingdayhall", parent_chat_id: OPENING_DAY_CHAT, title: "hall_research" },
      [
        by("user_ana", "Find out how many people fit into the old harbour hall."),
        {
          role: "assistant",
          model: "korvel-swift",
          content: [{ type: "text", text: "24 seats, and ten can stand." }],
        },
      ],
    );
    // Usage is dated by the clock and not by BEGUN_AT, so it counts as fresh whenever the seed
    // runs. Together the two records charge 7.25 credits to the main chat.
    const used = { organization_id: NORTHWIND, user_id: "user_ana", at: clock.now(), model: null };
    const place = { source_id: OPENING_DAY_CHAT, canvas_id: OPENING_DAY, title: "Everything for the day" };
    recordUsage(store, { ...used, ...place, category: "audio", credits: 1.25 });
    recordUsage(store, { ...used, ...place, category: "video", credits: 6 });
  });
}

function entryOf(step: Step, index: number): ChatEntry {
  // Two digits keep the ids in order as text for up to 100 steps.
  const number = String(index).padStart(2, "0");
  const chat_id = OPENING_DAY_CHAT;
  const created_at = new Date(Date.parse(BEGUN_AT) + index * STEP_MS).toISOString();
  // Messages have a role and events do not, which is what tells the two apart. An event is kept
  // whole under data.
  if (!("role" in step)) {
    return { id: `event_openingday${number}`, chat_id, created_at, kind: "event", user_id: null, data: step };
  }
  // The step is spread last, so the user_id of a person's message replaces the null above it,
  // while assistant and tool messages keep null.
  return {
    id: `message_openingday${number}`,
    chat_id,
    created_at,
    kind: "message",
    user_id: null,
    invoked_by_user_id: null,
    queued_message_id: null,
    reactions: {},
    reactions_version: 0,
    ...step,
  };
}
