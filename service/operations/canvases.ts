import { createId } from "@/shared/identifiers";
import { forbidden, notFound } from "../contract/service-error";
import { ownFile } from "../files/access";
import { accessLevel, allows, type Grant, grantsFrom, isMember } from "../records/access";
import { attachmentsOf, canvasAttachments } from "../records/canvas-attachments";
import { canvasViewsOf, recordCanvasView } from "../records/canvas-views";
import {
  type CanvasRecord,
  canvasAccess,
  canvasAnswer,
  canvases as canvasesIn,
  listedCanvasAnswer,
  sharedCanvasAnswer,
} from "../records/canvases";
import { chatAnswer, chats, defaultChat, newChat } from "../records/chats";
import { canOpenFolder, folders } from "../records/folders";
import type { Person } from "../records/people";
import { pick } from "../records/pick";
import { hasWords, searchWords } from "../records/search";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

export const canvases = operations({
  listCanvases({ user, query, store, service }) {
    const words = searchWords(query.query);
    const views = query.view === "recently_viewed" ? canvasViewsOf(store, user) : undefined;
    const dateOf = (canvas: CanvasRecord) => views?.get(canvas.id) ?? canvas.updated_at;
    const found = canvasesIn(store)
      .list()
      .filter(
        (canvas) =>
          (!query.canvas_ids || query.canvas_ids.includes(canvas.id)) &&
          (!query.canvas_type || query.canvas_type.includes(canvas.canvas_type)) &&
          (!query.folder_id || query.folder_id === "all" || canvas.folder_id === query.folder_id) &&
          (!query.creator_id || canvas.creator_id === query.creator_id) &&
          (query.view !== "created" || canvas.creator_id === user.id) &&
          (!views || views.has(canvas.id)) &&
          hasWords(canvas.title ?? "", words) &&
          isMember(store, user, canvasAccess(canvas)),
      )
      .sort((a, b) => dateOf(b).localeCompare(dateOf(a)));
    return page(found, query, (canvas) => listedCanvasAnswer(service, user, canvas));
  },

  createCanvas({ user, body, store, service }) {
    if (body.folder_id) editableFolder(store, user, body.folder_id);
    const now = new Date(service.clock.now()).toISOString();
    const canvas: CanvasRecord = {
      id: createId("memo"),
      organization_id: user.organization_id,
      canvas_type: body.canvas_type ?? "default",
      title: body.title ?? null,
      icon: null,
      icon_file_id: null,
      folder_id: body.folder_id ?? null,
      creator_id: user.id,
      grants: grantsFrom(user.id, body.permissions),
      content: "",
      created_at: now,
      updated_at: now,
    };
    store.transaction(() => {
      canvasesIn(store).put(canvas);
      chats(store).put({
        ...newChat({ canvas_id: canvas.id, creator_id: user.id, created_at: now }),
        mode: body.default_chat_mode ?? "read_write",
        model: body.default_chat_model ?? null,
      });
    });
    return { data: canvasAnswer(service, user, canvas) };
  },

  getCanvas({ session, user, path, store, service }) {
    const canvas = canvasesIn(store).get(path.canvas_id);
    if (!canvas) throw notFound("Canvas", "not_found");
    const visitor = session ? user : undefined;
    if (!accessLevel(store, visitor, canvasAccess(canvas))) throw noAccess();
    const isReader = visitor && isMember(store, visitor, canvasAccess(canvas));
    return { data: isReader ? canvasAnswer(service, visitor, canvas) : sharedCanvasAnswer(service, canvas) };
  },

  updateCanvas({ user, path, body, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "editor");
    if (body.folder_id) editableFolder(store, user, body.folder_id);
    if (body.icon_file_id) ownFile(store, user, body.icon_file_id);
    const changed = canvasesIn(store).patch(canvas.id, {
      ...pick(body, "title", "icon", "icon_file_id", "folder_id"),
      updated_at: new Date(service.clock.now()).toISOString(),
    });
    return { data: canvasAnswer(service, user, changed ?? canvas) };
  },

  deleteCanvas({ user, path, store }) {
    const canvas = canvasFor(store, user, path.canvas_id, "owner");
    store.transaction(() => {
      for (const chat of chats(store).list()) if (chat.canvas_id === canvas.id) chats(store).remove(chat.id);
      for (const { id } of attachmentsOf(store, canvas.id)) canvasAttachments(store).remove(id);
      canvasesIn(store).remove(canvas.id);
    });
    return { data: null };
  },

  markCanvasViewed({ user, path, store, service }) {
    const canvas = canvasFor(store, user, path.canvas_id, "viewer");
    recordCanvasView(store, user.id, canvas.id, new Date(service.clock.now()).toISOString());
    return { data: null };
  },

  requestCanvasAccess({ user, path, body, store }) {
    const canvas = canvasesIn(store).get(path.canvas_id);
    if (!canvas) throw notFound("Canvas", "not_found");
    const isEarlierRequest = (grant: Grant) =>
      grant.grantee_type === "request_access" && grant.grantee_user_id === user.id;
    const request: Grant = {
      grantee_type: "request_access",
      grantee_user_id: user.id,
      permission_level: body.permission_level,
      source: "direct",
    };
    const others = canvas.grants.filter((grant) => !isEarlierRequest(grant));
    canvasesIn(store).patch(canvas.id, { grants: [...others, request] });
    return { data: null };
  },

  getDefaultChat({ user, path, store }) {
    const canvas = canvasFor(store, user, path.canvas_id, "viewer");
    const chat = defaultChat(store, canvas.id, user);
    return { data: chat ? chatAnswer(chat) : null };
  },
});

/** The canvas, if the person may do that much with it. */
export function canvasFor(
  store: Store,
  user: Person,
  id: string,
  needed: "viewer" | "editor" | "owner",
): CanvasRecord {
  const canvas = canvasesIn(store).get(id);
  if (!canvas) throw notFound("Canvas", "not_found");
  const level = accessLevel(store, user, canvasAccess(canvas));
  if (!level) throw noAccess();
  if (!allows(level, needed)) {
    throw forbidden(
      needed === "owner" ? "Only owners can do this" : "You can view this canvas, not change it",
    );
  }
  return canvas;
}

function noAccess() {
  return forbidden("You don't have access to this canvas", "canvas_access_not_allowed");
}

function editableFolder(store: Store, user: Person, id: string): void {
  const folder = folders(store).get(id);
  if (!folder || !canOpenFolder(store, user, folder)) throw notFound("Folder");
}
