/*
 * Fills the sidebars of two users with pins, canvas views and chats. Pins and views refer to
 * canvases of the library by id, while the chats are made here, each as a canvas of type chat with
 * a chat record and a first view by its creator. Ids are derived from users and positions, so they
 * stay the same between runs.
 */
import type { ServiceContext } from "../context";
import { recordCanvasView } from "../records/canvas-views";
import { canvases } from "../records/canvases";
import { chats, newChat } from "../records/chats";
import { creatorGrant } from "../records/grants";
import { pins } from "../records/pins";
import { canvasId } from "./canvas-seed";
import { HIRING_LOOP, LAUNCH_PLAN, PRICING_QUESTIONS, WEEKLY_SYNC } from "./library";
import { NORTHWIND } from "./northwind";

const PINNED = [LAUNCH_PLAN, HIRING_LOOP];
/**
 * From the longest ago to the latest: the position sets the day, so the first is seen on 20
 * December and the last on the 23rd.
 */
const VIEWED = [PRICING_QUESTIONS, WEEKLY_SYNC, HIRING_LOOP, LAUNCH_PLAN];

/** Ben's own, which nobody else may open. */
export const IMPORTER_CHAT = chatId(2);

/** Whose they are, and titles from the oldest to the newest. */
const CHATS = [
  ["user_ana", "Summarise last week's interviews"],
  ["user_ana", "Draft the beta invitation for teams that joined the waiting list before December"],
  ["user_ben", "Why is the importer slow?"],
] as const;

/** What Ana and Ben pinned, opened and asked lately. */
export function seedSidebars({ store }: ServiceContext): void {
  // The day is not padded, so it needs two digits to give a valid date.
  const dayInDecember = (day: number) => `2026-12-${day}T09:00:00.000Z`;
  store.transaction(() => {
    for (const userId of ["user_ana", "user_ben"]) {
      for (const item of PINNED) {
        // User and item together make the id, so both users can pin the same canvas.
        pins(store).put({ id: `pin_${userId}_${item}`, user_id: userId, item_type: "canvas", item_id: item });
      }
      for (const [index, id] of VIEWED.entries())
        recordCanvasView(store, userId, id, dayInDecember(20 + index));
    }
    // The position gives both the day, 26 to 28 December, and the id. Moving a row therefore
    // changes which chat IMPORTER_CHAT points to.
    for (const [index, [userId, title]] of CHATS.entries()) {
      const at = dayInDecember(26 + index);
      const id = chatId(index);
      // Only the creator has a grant, which keeps the chat private.
      canvases(store).put({
        id,
        organization_id: NORTHWIND,
        canvas_type: "chat",
        title,
        icon: null,
        icon_file_id: null,
        folder_id: null,
        creator_id: userId,
        grants: [creatorGrant(userId)],
        content: "",
        created_at: at,
        updated_at: at,
      });
      chats(store).put(newChat({ canvas_id: id, creator_id: userId, created_at: at }));
      recordCanvasView(store, userId, id, at);
    }
  });
}

/**
 * A function declaration, so it can already be called by the constant above it.
 */
function chatId(index: number): string {
  return canvasId(`sidebarchat${index}`);
}
