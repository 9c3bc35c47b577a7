import { Document } from "@hocuspocus/server";
import { applyUpdate, encodeStateAsUpdate } from "yjs";
import { actionItemsSchema, canvasSchema } from "@/client/editor/schema/document-schema";
import {
  buildCollaborationDocumentName,
  type CollaborationDocument,
} from "@/shared/collaboration/document-name";
import type { ServiceContext } from "../context";
import { canvases } from "../records/canvases";
import { showFilesNamedIn } from "../rights/show-files";
import { documentStateFromMarkdown, followText, replaceDocumentText, TEXT } from "./document-text";
import { doInSteps } from "./in-steps";
import { keepSound } from "./sound-blocks";

/** A canvas's markdown follows its document this long after a pause, and at the latest so long after an edit. */
const PAUSE_MS = 1000;
const LATEST_MS = 10_000;

/** A shared document that somebody has open. */
export interface Room {
  readonly place: CollaborationDocument;
  readonly document: Document;
  /** An edit couldn't be stored: nobody may go on in this copy of the document. */
  readonly isBroken: () => boolean;
  /** Tells everybody the canvas's title. */
  showTitle(): void;
  /** Takes over a text that came from elsewhere. */
  takeText(markdown: string): void;
  /** Lets the canvas's record say what the document says. */
  writeRecord(): void;
  /** Stores what is left to store and lets go of the document. */
  close(): void;
}

/** Under this key lies a document: its state at some time, then every edit since. */
export function journalKey({ canvasId, isActionItems, actionItemId = "" }: CollaborationDocument): string {
  return `${canvasJournals(canvasId)}${isActionItems ? `action-items:${actionItemId}` : "content"}`;
}

export function canvasJournals(canvasId: string): string {
  return `document:${canvasId}:`;
}

export function openRoom({ store, clock }: ServiceContext, place: CollaborationDocument): Room {
  const key = journalKey(place);
  const document = new Document(buildCollaborationDocumentName(place));
  const record = () => canvases(store).get(place.canvasId);
  const pieces = store.journals.read(key);
  if (pieces.length === 0 && !place.isActionItems) {
    // Stored before anybody sees it: made a second time, the text would stand in their documents twice.
    const state = documentStateFromMarkdown(record()?.content ?? "");
    store.journals.replace(key, state);
    pieces.push(state);
  }
  document.transact(() => {
    for (const piece of pieces) applyUpdate(document, piece);
  });

  const filePlace = { kind: place.isActionItems ? "action_items" : "text", id: place.canvasId } as const;
  const text = followText(document);
  let hasNewEdits = pieces.length > 1;
  let isBroken = false;
  let isWriting = false;
  let timer: NodeJS.Timeout | undefined;
  let latest = 0;

  const writeRecord = () => {
    if (!timer) return;
    clearTimeout(timer);
    timer = undefined;
    isWriting = true;
    try {
      const content = text.read();
      if (content === record()?.content) return;
      const updated_at = new Date(clock.now()).toISOString();
      canvases(store).patch(place.canvasId, { content, updated_at });
    } catch (error) {
      console.error(`The text of ${place.canvasId} can't be taken from its document`, error);
    } finally {
      isWriting = false;
    }
  };

  const writeRecordSoon = () => {
    if (place.isActionItems) return;
    const now = Date.now();
    if (timer) clearTimeout(timer);
    else latest = now + LATEST_MS;
    timer = setTimeout(() => doInSteps(writeStep), Math.max(0, Math.min(PAUSE_MS, latest - now)));
  };

  const writeStep = () => {
    // Somebody has asked for the text meanwhile, or the last one has left.
    if (!timer) return false;
    if (text.readAhead()) return true;
    writeRecord();
    return false;
  };

  // Runs before the sender is told that the edit is safe, and before anybody else sees it.
  document.onUpdate((_document, connection, update) => {
    try {
      store.journals.add(key, update);
      hasNewEdits = true;
      writeRecordSoon();
      const writer = connection?.context?.person;
      if (writer) showFilesNamedIn(store, update, writer, filePlace);
    } catch (error) {
      console.error(`An edit of ${place.canvasId} can't be stored`, error);
      isBroken = true;
      // Everybody comes back and brings along what isn't stored. Until it is, they see that they are cut off.
      for (const connection of document.getConnections()) connection.webSocket.terminate();
    }
  });
  // Also what was stored before it was checked.
  keepSound(document.getXmlFragment(TEXT), place.isActionItems ? actionItemsSchema : canvasSchema);
  if (hasNewEdits) writeRecordSoon();

  const showTitle = () => document.awareness.setLocalState({ title: record()?.title ?? "" });
  if (!place.isActionItems) showTitle();

  return {
    place,
    document,
    isBroken: () => isBroken,
    showTitle,
    takeText(markdown) {
      if (!isWriting) replaceDocumentText(document, markdown);
    },
    writeRecord,
    close() {
      if (!isBroken && record()) {
        writeRecord();
        if (hasNewEdits) store.journals.replace(key, encodeStateAsUpdate(document));
      }
      clearTimeout(timer);
      timer = undefined;
      document.destroy();
    },
  };
}
