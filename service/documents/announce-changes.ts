import type { CanvasChangeNotice } from "@/api/types";
import { BROADCAST_PREFIX } from "@/shared/collaboration/broadcasts";
import type { ServiceContext } from "../context";
import { type RequestOrigin, requestOrigin } from "../operations/request-origin";
import { type ActionItemRecord, actionItems, hasSameState } from "../records/action-items";
import { automations } from "../records/automations";
import { canvasAttachments } from "../records/canvas-attachments";
import { type CanvasRecord, canvases } from "../records/canvases";
import { chats } from "../records/chats";
import { transcriptItems } from "../records/transcript-items";
import type { Change, StoredRecord } from "../store/store";
import type { Rooms } from "./rooms";
import { broadcastTo } from "./serve-window";
import { onVersionChange } from "./versions";

interface PartOfCanvas extends StoredRecord {
  readonly canvas_id: string;
}

/** What belongs to a canvas and is kept apart from it, under the name by which windows know it. */
const PARTS = {
  action_items: actionItems,
  attachments: canvasAttachments,
  chats,
  prompt_blueprint: automations,
} as const;

/** Under these names windows know what a canvas's record holds. Its text comes with the document itself. */
const FIELDS = {
  title: "title",
  icon: "icon",
  icon_file_id: "icon",
  folder_id: "folder_id",
  canvas_type: "canvas_type",
  grants: "permissions",
} as const satisfies Partial<Record<keyof CanvasRecord, string>>;

interface Waiting {
  readonly canvasId: string;
  readonly origin: RequestOrigin | undefined;
  readonly properties: Set<string>;
  /** Paths of lists that are to be read again. */
  readonly lists: Set<string>;
}

/** Tells everybody who has a canvas open when something around its text changes. */
export function announceChanges({ store }: ServiceContext, rooms: Rooms): () => void {
  const waiting = new Map<string, Waiting>();

  const sendAll = () => {
    for (const notice of waiting.values()) {
      const room = rooms.find(notice.canvasId);
      if (room) broadcastTo(room.document, BROADCAST_PREFIX + noticeText(notice));
    }
    waiting.clear();
  };
  // What one request changes at once makes one notice.
  const announce = (canvasId: string, properties: readonly string[], lists: readonly string[] = []) => {
    const origin = requestOrigin();
    const key = JSON.stringify([canvasId, origin]);
    const notice = waiting.get(key) ?? { canvasId, origin, properties: new Set(), lists: new Set() };
    for (const property of properties) notice.properties.add(property);
    for (const list of lists) notice.lists.add(list);
    if (waiting.size === 0) setImmediate(sendAll);
    waiting.set(key, notice);
  };

  const endings = [
    canvases(store).onChange((change) => {
      if (change.kind !== "put" || !change.previous) return;
      const properties = changedProperties(change.record, change.previous);
      if (properties.length > 0) announce(change.record.id, properties);
    }),
    ...Object.entries(PARTS).map(([property, records]) =>
      records(store).onChange((change: Change<PartOfCanvas>) => {
        if (isEditOfCard(change)) return;
        const { canvas_id } = change.kind === "put" ? change.record : change.previous;
        announce(canvas_id, [property]);
      }),
    ),
    // Of which there are too many to be held in memory whole.
    transcriptItems(store).onChange((canvasId) => announce(canvasId, ["transcript_items"])),
    // No window has them in its cache, not even the one whose writing made a version.
    onVersionChange(store, (canvasId) => announce(canvasId, [], ["/canvas/{canvas_id}/history"])),
  ];
  return () => {
    for (const end of endings) end();
    waiting.clear();
  };
}

/** What people write on the card of a proposed change reaches everybody with its document. */
function isEditOfCard(change: Change<PartOfCanvas | ActionItemRecord>): boolean {
  if (change.kind !== "put" || !change.previous) return false;
  const { record, previous } = change;
  return "item" in record && "item" in previous && hasSameState(record.item, previous.item);
}

function changedProperties(record: CanvasRecord, previous: CanvasRecord): string[] {
  return Object.entries(FIELDS)
    .filter(([field]) => {
      const key = field as keyof typeof FIELDS;
      return JSON.stringify(record[key]) !== JSON.stringify(previous[key]);
    })
    .map(([, property]) => property);
}

function noticeText({ canvasId, origin, properties, lists }: Waiting): string {
  const notice: CanvasChangeNotice = {
    type: "korvel:canvas-change",
    canvas_id: canvasId,
    properties_changed: [...properties],
    refresh_keys: [...lists],
    origin_user_id: origin?.userId ?? null,
    origin_session_id: origin?.clientSessionId ?? null,
  };
  return JSON.stringify(notice);
}
