import { Document } from "@hocuspocus/server";
import { applyUpdate, type Transaction } from "yjs";
import {
  buildCollaborationDocumentName,
  type CollaborationDocument,
} from "@/shared/collaboration/document-name";
import { joinPieces } from "@/shared/collaboration/join-pieces";
import { hasMorePieces } from "@/shared/document/longest-text";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import type { ServiceContext } from "../context";
import { doInSteps, takeInSteps } from "../long-work/in-steps";
import { inWorker } from "../long-work/in-worker";
import { type ActionItemRecord, actionItems } from "../records/action-items";
import { type CanvasRecord, canvases } from "../records/canvases";
import { TEXT } from "./canvas-text";
import { canvasOfText, journalKey } from "./journal-keys";
import { openRoom, type Room } from "./room";
import { keepSound } from "./sound-blocks";

/** They are read in a few milliseconds. */
const FEW_PIECES = 1000;
/** A long text is often wanted again at once, as by an assistant that changes one passage after the other. */
const REST_MS = 10_000;
/** A state that is taken in sooner than it is cut into pieces. */
const SHORT_BYTES = 300_000;

/** The shared documents that are open. */
export interface Rooms {
  list(): readonly Room[];
  /** That of a canvas's text. */
  find(canvasId: string): Room | undefined;
  /** Those that are open and show this proposed change. */
  withItem(item: ActionItemRecord): readonly Room[];
  /** Opens a long text in steps, between which others are answered; nothing for short ones and open ones. */
  prepare(place: CollaborationDocument): Promise<void> | undefined;
  /** The document's one room, opened for its first guest. */
  enter(place: CollaborationDocument): Room;
  /** Closes the room when nobody is left in it. */
  leave(room: Room): void;
  /** Does something with a canvas's text, whether anybody has it open or not. */
  visit(canvasId: string, work: (room: Room) => void): void;
  /** Ends watching the records and closes every room. */
  close(): void;
}

export function createRooms(service: ServiceContext): Rooms {
  const { store } = service;
  const rooms = new Map<string, Room>();
  /** Long documents that are being read, each once for all who wait. */
  const loading = new Map<string, Promise<void>>();
  /** Those of them that somebody has opened who couldn't wait, and may have changed. */
  const overtaken = new Set<string>();
  /** Their journals are being made shorter. */
  const shortening = new Map<string, Promise<void>>();
  /** Long documents that were opened in steps. */
  const long = new WeakSet<Room>();
  /** The one of them that nobody is in and that stays open for a while. */
  let resting: Room | undefined;
  let restTimer: NodeJS.Timeout | undefined;
  let isOver = false;

  /** The room in which people can go on. */
  const findSound = (name: string) => {
    const room = rooms.get(name);
    return room?.isBroken() ? undefined : room;
  };
  const enter = (place: CollaborationDocument) => {
    const name = buildCollaborationDocumentName(place);
    const open = findSound(name);
    if (open) return open;
    const room = openRoom(service, place);
    rooms.set(name, room);
    if (loading.has(name)) overtaken.add(name);
    return room;
  };
  const endRest = () => {
    clearTimeout(restTimer);
    const room = resting;
    resting = undefined;
    if (!room || room.document.getConnectionsCount() > 0) return;
    long.delete(room);
    leave(room);
  };
  const leave = (room: Room) => {
    const { document } = room;
    if (document.getConnectionsCount() > 0 || document.isDestroyed) return;
    const isTaking = room.isTaking();
    if (isTaking) return void isTaking.then(() => leave(room));
    if (long.has(room) && !room.isBroken()) {
      // Several of them would take too much memory.
      if (resting !== room) endRest();
      clearTimeout(restTimer);
      resting = room;
      restTimer = setTimeout(endRest, REST_MS);
      return;
    }
    if (room.readAhead()) {
      return doInSteps(() => {
        if (room.readAhead()) return true;
        leave(room);
        return false;
      });
    }
    // Found until it is closed: what it writes last would else be taken for a text that came from elsewhere.
    const isGrown = room.close();
    if (rooms.get(document.name) === room) rooms.delete(document.name);
    if (isGrown) {
      const isShort = shorten(room.place)
        .catch((error) => console.error(`${document.name} keeps its long journal`, error))
        .finally(() => shortening.delete(document.name));
      shortening.set(document.name, isShort);
    }
  };
  /** Makes one piece of a long document's journal. */
  const shorten = async (place: CollaborationDocument) => {
    const key = journalKey(place);
    const pieces = store.journals.read(key);
    const state = await inWorker("joinPieces", pieces);
    const name = buildCollaborationDocumentName(place);
    await store.journals.replaceInSteps(key, state, () => {
      return !isOver && !rooms.has(name) && isSame(store.journals.read(key), pieces);
    });
  };
  const contentOf = (canvasId: string): CollaborationDocument | undefined => {
    const canvas = canvases(store).get(canvasId);
    return canvas && { orgId: canvas.organization_id, canvasId, isActionItems: false };
  };

  /** Answers the first state, whole and in pieces, if it is still the first one when it is stored. */
  const storeFirst = async (place: CollaborationDocument, text: string) => {
    const first = await inWorker("firstState", text);
    let isFirst = false;
    await store.journals.replaceInSteps(journalKey(place), first.state, () => {
      const isSame = canvases(store).get(place.canvasId)?.content === text;
      isFirst = !isOver && isSame && !overtaken.has(buildCollaborationDocumentName(place));
      return isFirst;
    });
    return isFirst ? first : undefined;
  };

  /** Opens the room of a long text without holding up the others. Somebody who can't wait may open it meanwhile. */
  const load = async (place: CollaborationDocument, text: string) => {
    const name = buildCollaborationDocumentName(place);
    const key = journalKey(place);
    await shortening.get(name);
    const [stored, ...edits] = store.journals.read(key);
    if (stored && (stored.length < SHORT_BYTES || edits.length > 0)) return;
    const first = stored ? undefined : await storeFirst(place, text);
    const state = stored ?? first?.state;
    if (!state) return;
    const pieces = first?.pieces ?? (await inWorker("piecesOfState", state));
    const document = new Document(name);
    const sound = keepSound(document.getXmlFragment(TEXT), canvasSchema);
    sound.wait();
    document.on("afterTransaction", keepFormats);
    await takeInSteps(pieces, (piece) => applyUpdate(document, piece));
    document.off("afterTransaction", keepFormats);
    sound.goOn();
    if (isOver) return document.destroy();
    const isWhole = !document.store.pendingStructs && !document.store.pendingDs;
    // What is mended must be stored, which the room does that reads the journal itself.
    if (!isWhole || overtaken.has(name) || sound.hasMended()) return document.destroy();
    const room = openRoom(service, place, { document, sound, state });
    rooms.set(name, room);
    long.add(room);
    // Whoever waited has come in by then, or is gone.
    setImmediate(() => leave(room));
  };

  const forget = (name: string) => {
    loading.delete(name);
    overtaken.delete(name);
  };

  /** The document that holds all proposed changes of the canvas, and the one that holds this change alone. */
  const placesOf = (canvasId: string, actionItemId: string): CollaborationDocument[] => {
    const content = contentOf(canvasId);
    const shared = content && { ...content, isActionItems: true };
    return shared ? [shared, { ...shared, actionItemId }] : [];
  };

  const endWatchingItems = actionItems(store).onChange((change) => {
    const { id, canvas_id } = change.kind === "put" ? change.record : change.previous;
    for (const place of placesOf(canvas_id, id)) {
      const isOpen = findSound(buildCollaborationDocumentName(place)) !== undefined;
      // A document that nobody ever opened will be made from the records.
      if (!isOpen && store.journals.read(journalKey(place)).length === 0) continue;
      const room = enter(place);
      room.takeItem(id, change.kind === "put" ? change.record.item : undefined);
      if (!isOpen) leave(room);
    }
  });

  /** A deleted canvas may be brought back at once. Its documents begin anew then: nobody goes on in the old ones. */
  const forgetRooms = ({ id, organization_id }: CanvasRecord) => {
    const content = { orgId: organization_id, canvasId: id, isActionItems: false };
    const name = buildCollaborationDocumentName(content);
    if (loading.has(name)) overtaken.add(name);
    for (const room of rooms.values()) if (room.place.canvasId === id) room.giveUp();
    if (resting?.isBroken()) endRest();
  };

  const endWatching = canvases(store).onChange((change) => {
    if (change.kind === "remove") {
      forgetRooms(change.previous);
      return;
    }
    const { record, previous } = change;
    const place = contentOf(record.id);
    if (!previous || !place) return;
    const isOpen = findSound(buildCollaborationDocumentName(place)) !== undefined;
    const hasNewText = record.content !== previous.content;
    // A document that nobody ever opened will be made from the new text.
    if (!isOpen && (!hasNewText || store.journals.read(journalKey(place)).length === 0)) return;
    const room = enter(place);
    if (record.title !== previous.title) room.showTitle();
    if (hasNewText) room.takeText(record.content);
    if (!isOpen) leave(room);
  });

  // After a crash the records may lag behind what the journals hold.
  for (const key of store.journals.grown()) {
    const id = canvasOfText(key);
    const place = id && contentOf(id);
    if (!place) continue;
    try {
      leave(enter(place));
    } catch (error) {
      console.error(`${id} can't be read from its journal`, error);
    }
  }

  return {
    list: () => [...rooms.values()],
    find(canvasId) {
      const place = contentOf(canvasId);
      return place && rooms.get(buildCollaborationDocumentName(place));
    },
    withItem: ({ canvas_id, id }) =>
      placesOf(canvas_id, id).flatMap((place) => rooms.get(buildCollaborationDocumentName(place)) ?? []),
    prepare(place) {
      const name = buildCollaborationDocumentName(place);
      const text = canvases(store).get(place.canvasId)?.content ?? "";
      if (place.isActionItems || findSound(name)) return undefined;
      // Little may be left of a long document, which still remembers what was deleted.
      const [stored] = store.journals.read(journalKey(place));
      const isShort = !stored || stored.length < SHORT_BYTES;
      if (isShort && !hasMorePieces(FEW_PIECES, text)) return undefined;
      const loaded = loading.get(name) ?? load(place, text).finally(() => forget(name));
      loading.set(name, loaded);
      return loaded;
    },
    enter,
    leave,
    visit(canvasId, work) {
      const place = contentOf(canvasId);
      if (!place) return;
      const room = enter(place);
      try {
        work(room);
      } finally {
        leave(room);
      }
    },
    close() {
      isOver = true;
      clearTimeout(restTimer);
      endWatching();
      endWatchingItems();
      for (const room of rooms.values()) {
        const isGrown = room.close();
        const key = journalKey(room.place);
        try {
          if (isGrown) store.journals.replace(key, joinPieces(store.journals.read(key)));
        } catch (error) {
          console.error(`${room.document.name} keeps its long journal`, error);
        }
      }
      rooms.clear();
    },
  };
}

/**
 * After each piece Yjs would look through all formats of the paragraph that it belongs to for those that say nothing new. The
 * whole text was looked through when it was written.
 */
function keepFormats(transaction: Transaction): void {
  transaction._needFormattingCleanup = false;
}

/** A journal may be made shorter and grow again meanwhile: the number of its pieces says little. */
function isSame(some: readonly Uint8Array[], others: readonly Uint8Array[]): boolean {
  return (
    some.length === others.length &&
    some.every((piece, index) => Buffer.compare(piece, others[index] ?? piece) === 0)
  );
}
