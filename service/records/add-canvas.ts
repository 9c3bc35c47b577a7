/*
 * Stores a new canvas together with its first chat, inside one store transaction. Both records
 * begin with defaults, and what the caller passes is spread over them. The length of the text is
 * checked before anything is written.
 */
import { isTooMuchText } from "@/shared/document/longest-text";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { type CanvasRecord, canvases } from "./canvases";
import { type ChatRecord, chats, newChat } from "./chats";
import { creatorGrant } from "./grants";
import type { Person } from "./people";

/**
 * Leaves out `id`, `organization_id` and `creator_id`: the first is made here, the others come
 * from the creator.
 */
type NewCanvas = Partial<
  Pick<
    CanvasRecord,
    | "canvas_type"
    | "title"
    | "icon"
    | "icon_file_id"
    | "folder_id"
    | "grants"
    | "calendar_event_id"
    | "space_key"
    | "content"
    | "external_origins"
    | "imported_note"
    | "created_at"
    | "updated_at"
    | "source_commit"
    | "installed_by"
    | "published_from"
    | "installed_from"
  >
>;

/** Makes a canvas with its first chat. Only its creator has it, unless it comes with other grants. */
export function addCanvas(
  service: ServiceContext,
  creator: Person,
  canvas: NewCanvas,
  chat: Partial<Pick<ChatRecord, "mode" | "model" | "title" | "is_shared">> = {},
): CanvasRecord {
  // A canvas without content counts as empty text here.
  if (isTooMuchText(canvas.content ?? "")) throw new ServiceError(413, "This text is too long for a canvas");
  const { store } = service;
  const now = service.clock.iso();
  return store.transaction(() => {
    // `canvas` is spread last, so given `grants` replace the creator's grant rather than add to
    // it.
    const added = canvases(store).put({
      id: createId("memo"),
      organization_id: creator.organization_id,
      canvas_type: "default",
      title: null,
      icon: null,
      icon_file_id: null,
      folder_id: null,
      creator_id: creator.id,
      grants: [creatorGrant(creator.id)],
      content: "",
      created_at: now,
      updated_at: now,
      ...canvas,
    });
    // The chat needs `added.id`, so the canvas goes first. It starts at `now` even when the canvas
    // brings an older `created_at`.
    chats(store).put({
      ...newChat({ canvas_id: added.id, creator_id: creator.id, created_at: now }),
      ...chat,
    });
    return added;
  });
}
