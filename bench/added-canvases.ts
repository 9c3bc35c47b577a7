/*
 * Puts canvases and chats straight into a service's store, without going through its pages. A
 * canvas starts from defaults that the caller can override, and a chat is filled from a generated
 * talk, its messages a minute apart. The crowded canvas combines the two: one empty canvas, then a
 * hundred shared chats that hang on its id and start at the moment it was created.
 */
import { MINUTE_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../service/context";
import type { StoredFile } from "../service/files/files";
import { type CanvasRecord, canvases } from "../service/records/canvases";
import { chatLog, showFilesOf } from "../service/records/chat-log";
import { type ChatRecord, chats, newChat } from "../service/records/chats";
import { creatorGrant, type Grant } from "../service/records/grants";
import { longTalk } from "../service/seeds/long-talk";
import { NORTHWIND } from "../service/seeds/northwind";
import type { Store } from "../service/store/store";

const CROWDED_CANVAS_CHATS = 100;
const SHORT_CHAT = 20;

/**
 * A fixed moment instead of the clock, so the records carry the same times on each run.
 */
const MADE_AT = "2026-01-01T08:00:00.000Z";

export const everyone: Grant = {
  grantee_type: "organization",
  permission_level: "editor",
  source: "direct",
};

/** A canvas of Ana's unless it says whose, open to all colleagues, with that text. */
export function addCanvas(
  { store }: ServiceContext,
  content: string,
  { creator_id = "user_ana", ...more }: Partial<CanvasRecord> = {},
): CanvasRecord {
  // `more` is spread last and wins over any default. `creator_id` is taken out of it beforehand
  // because the creator's grant is built from it too. Passing `grants` replaces the whole list,
  // the creator's own grant included.
  return canvases(store).put({
    id: createId("memo"),
    organization_id: NORTHWIND,
    canvas_type: "default",
    title: "Added",
    icon: null,
    icon_file_id: null,
    folder_id: null,
    creator_id,
    grants: [creatorGrant(creator_id), everyone],
    content,
    created_at: MADE_AT,
    updated_at: MADE_AT,
    ...more,
  });
}

/** One beside which a hundred short chats stand. */
export function addCrowdedCanvas(service: ServiceContext): CanvasRecord {
  const { store } = service;
  // One transaction around the canvas and its chats, so they are stored together instead of in a
  // hundred separate steps.
  return store.transaction(() => {
    const canvas = addCanvas(service, "");
    for (let index = 0; index < CROWDED_CANVAS_CHATS; index++) {
      addChat(store, canvas, { created_at: canvas.created_at, is_shared: true, length: SHORT_CHAT });
    }
    return canvas;
  });
}

interface Talk extends Pick<ChatRecord, "created_at" | "is_shared"> {
  readonly length: number;
  /** Sent with the first message. */
  readonly file?: StoredFile;
}

export function addChat(store: Store, canvas: CanvasRecord, { length, file, ...more }: Talk): ChatRecord {
  // The chat belongs to whoever created the canvas, and what is left of the talk's settings goes
  // to the new record.
  const chat = chats(store).put(newChat({ canvas_id: canvas.id, creator_id: canvas.creator_id, ...more }));
  for (const [place, message] of longTalk(length).entries()) {
    // A copy, because the file is pushed onto it and the talk's own list should stay as it is. It
    // is named after `...message` below, so it replaces the message's content.
    const content = [...message.content];
    if (file && place === 0) content.push({ type: "file", file_id: file.id });
    const entry = chatLog(store).put({
      id: createId("message"),
      chat_id: chat.id,
      created_at: new Date(Date.parse(chat.created_at) + place * MINUTE_MS).toISOString(),
      kind: "message",
      invoked_by_user_id: null,
      queued_message_id: null,
      reactions: {},
      reactions_version: 0,
      ...message,
      content,
    });
    // Needs the stored entry, so it follows the `put`.
    if (file && place === 0) showFilesOf(store, entry);
  }
  return chat;
}
