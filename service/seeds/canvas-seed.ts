/*
 * Turns a short description of a canvas into stored records, with ready-made grants and ids that
 * can be read. sowCanvas puts the canvas first and then a chat that points to it by id, and both
 * get the same fixed creation time instead of the clock's.
 */
import { type CanvasRecord, canvases } from "../records/canvases";
import { chats, newChat } from "../records/chats";
import { creatorGrant, type Grant } from "../records/grants";
import type { Store } from "../store/store";
import { NORTHWIND } from "./northwind";

export const SOWN_AT = "2026-10-05T08:00:00.000Z";

export const EVERYONE: Grant = {
  grantee_type: "organization",
  permission_level: "editor",
  source: "direct",
};

export function grantTo(personId: string, permission_level: Grant["permission_level"]): Grant {
  return { grantee_type: "user", grantee_user_id: personId, permission_level, source: "direct" };
}

export interface CanvasSeed
  extends Pick<CanvasRecord, "id" | "title" | "creator_id" | "content" | "updated_at"> {
  readonly folder?: string;
  readonly grants?: Grant[];
  readonly type?: CanvasRecord["canvas_type"];
}

/** Ids end in 26 letters or digits, as every canvas's do. */
export function canvasId(name: string): string {
  // The name rollout gives 01rollout, nine characters, and 17 zeros after it. padEnd does not cut,
  // so a name may have at most 24 characters.
  return `memo_${`01${name}`.padEnd(26, "0")}`;
}

export function sowCanvas(store: Store, seed: CanvasSeed, organizationId = NORTHWIND): void {
  // Whatever is not taken out here goes into the record unchanged.
  const { folder = null, grants = [], type = "default", ...canvas } = seed;
  canvases(store).put({
    ...canvas,
    organization_id: organizationId,
    canvas_type: type,
    icon: null,
    icon_file_id: null,
    folder_id: folder,
    grants: [creatorGrant(canvas.creator_id), ...grants],
    created_at: SOWN_AT,
  });
  chats(store).put(
    newChat({
      canvas_id: canvas.id,
      creator_id: canvas.creator_id,
      created_at: SOWN_AT,
      // Whoever may open the canvas finds a chat beside it.
      is_shared: folder !== null || grants.length > 0,
    }),
  );
}
