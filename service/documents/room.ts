import { setImmediate as turn } from "node:timers/promises";
import { type Connection, Document } from "@hocuspocus/server";
import { applyUpdate, encodeStateAsUpdate } from "yjs";
import type { ActionItem } from "@/api/types";
import {
  buildCollaborationDocumentName,
  type CollaborationDocument,
} from "@/shared/collaboration/document-name";
import { actionItemsSchema, canvasSchema } from "@/shared/document/schema/document-schema";
import type { ServiceContext, TextChange } from "../context";
import { doInSteps, finishInSteps } from "../long-work/in-steps";
import { canvases } from "../records/canvases";
import type { Person } from "../records/people";
import { showFilesNamedIn } from "../rights/show-files";
import { documentStateFromMarkdown, followText, TEXT } from "./canvas-text";
import { followItems, itemRecordsIn } from "./follow-items";
import { documentStateFromItems } from "./item-cards";
import { journalKey } from "./journal-keys";
import { type LargeEdit, takeLargeEdit } from "./large-edit";
import { isLong, sizeOf, weighParts } from "./long-document";
import { keepSound, type SoundText } from "./sound-blocks";
import { keepVersions, type Writer } from "./version-keeper";

/** A canvas's markdown follows its document this long after a pause, and at the latest so long after an edit. */
const PAUSE_MS = 1000;
const LATEST_MS = 10_000;

/** So long whoever reads the text waits for large edits that follow each other. Somebody might send them without end. */
const LONGEST_WAIT_MS = 2000;

/** Whoever opens the document reads its whole journal. Years of typing take less. */
const MOST_NEW_BYTES = 16_000_000;
/** Thirty people write so many in some twenty seconds. Each is a piece for whoever reads the journal, as versions do. */
const MOST_NEW_EDITS = 2000;

const NOBODY: Writer = { author_id: null, source: "user" };
const ASSISTANT: Writer = { author_id: null, source: "assistant" };

/** A shared document that somebody has open. */
export interface Room {
  readonly place: CollaborationDocument;
  readonly document: Document;
  /** An edit couldn't be stored, or the canvas was deleted: nobody may go on in this copy of the document. */
  readonly isBroken: () => boolean;
  /** While a large edit is taken in: until that is over. Nothing else may change the document before. */
  readonly isTaking: () => Promise<void> | undefined;
  /** Fails if the document can't hold the edit, for which it has that much space. */
  takeLargeEdit(edit: Uint8Array, sender: Connection, space?: number): Promise<void>;
  /** Tells everybody the canvas's title. */
  showTitle(): void;
  /** Takes over a text that didn't come through the document. */
  takeText(change: TextChange, writer?: Writer): void;
  /** Shows a new copy of a proposed change, or takes away the card of one that is gone. */
  takeItem(id: string, item: ActionItem | undefined): void;
  /** Makes a version of what was written since the last one; for a chat only of what was asked there. */
  keepVersion(chatId?: string): void;
  /** Lets the records of the canvas or of its proposed changes say what the document says. */
  writeRecord(): void;
  /** The pieces that make the document when they are taken in one after the other. */
  readJournal(): readonly Uint8Array[];
  journalBytes(): number;
  /** In the measure of `sizeOf`. */
  size(): number;
  /** Reads some of what people have written for the record, and answers whether there is more. */
  readAhead(): boolean;
  /** For whoever is about to read or change the text: reads it while others are answered. */
  readInSteps(): Promise<void>;
  /** For a canvas that is deleted: nothing more of the document is stored. */
  giveUp(): void;
  /** Stores what is left to store and lets go of the document. Answers whether its journal is to be made shorter. */
  close(): boolean;
}

/** A document with all that its journal holds: one piece. */
export interface LoadedDocument {
  readonly state: Uint8Array;
  readonly document: Document;
  readonly sound: SoundText;
}

/** @param loaded Given where somebody has read the journal already. */
export function openRoom(
  service: ServiceContext,
  place: CollaborationDocument,
  loaded?: LoadedDocument,
): Room {
  const { store, clock } = service;
  const key = journalKey(place);
  const document = loaded?.document ?? new Document(buildCollaborationDocumentName(place));
  const record = () => canvases(store).get(place.canvasId);
  const pieces = loaded ? [] : store.journals.read(key);
  if (!loaded && pieces.length === 0) {
    // Stored before anybody sees it: made a second time, the text would stand in their documents twice.
    const state = place.isActionItems
      ? documentStateFromItems(itemRecordsIn(service, place).map(({ item }) => item))
      : documentStateFromMarkdown(record()?.content ?? "");
    store.journals.replace(key, state);
    pieces.push(state);
  }
  if (!loaded) {
    document.transact(() => {
      for (const piece of pieces) applyUpdate(document, piece);
    });
  }

  const filePlace = { kind: place.isActionItems ? "action_items" : "text", id: place.canvasId } as const;
  const text = followText(document);
  let hasNewEdits = pieces.length > 1;
  let isBroken = false;
  let isWriting = false;
  /** For those who wait for a long document: reading it again would hold up the others. */
  let onlyPiece = loaded?.state;
  let journalBytes = (loaded ? [loaded.state] : pieces).reduce((sum, { length }) => sum + length, 0);
  let newBytes = 0;
  let newEdits = 0;
  const weight = weighParts(document);
  let timer: NodeJS.Timeout | undefined;
  let latest = 0;

  let large: LargeEdit | undefined;
  let isTaking: Promise<void> | undefined;
  /** Of an edit that hasn't begun nothing is in the document, which can be read and changed without it. */
  const makeWhole = () => {
    if (large?.hasBegun()) large.finish();
  };
  const readText = () => {
    makeWhole();
    return text.read();
  };

  /** While somebody reads the text in steps. The next large edit begins after that. */
  let isReading: Promise<void> | undefined;
  const readInSteps = async () => {
    const begun = performance.now();
    while (isTaking && performance.now() - begun < LONGEST_WAIT_MS) {
      await isTaking;
      // What has waited for it may be a large edit, too.
      await turn();
    }
    await isTaking;
    if (!isReading) {
      const reading = text.readInTurns();
      isReading = finishInSteps(() => !reading.next().done)
        // Whoever then reads it at once hears what is wrong with it.
        .catch(() => {})
        .finally(() => {
          isReading = undefined;
        });
    }
    await isReading;
  };
  const isRead = async () => {
    // Who has waited for it takes the text before anything else happens.
    while (isReading) await isReading.then(() => turn());
  };

  const writeRecord = () => {
    makeWhole();
    // What couldn't be stored comes back with the windows: as the canvas's text it would stand there twice.
    if (!timer || isBroken) return;
    clearTimeout(timer);
    timer = undefined;
    isWriting = true;
    try {
      const content = readText();
      if (content === record()?.content) return;
      const updated_at = clock.iso();
      canvases(store).patch(place.canvasId, { content, updated_at });
    } catch (error) {
      console.error(`The text of ${place.canvasId} can't be taken from its document`, error);
    } finally {
      isWriting = false;
    }
  };

  const versions = place.isActionItems
    ? undefined
    : keepVersions(service, {
        canvasId: place.canvasId,
        journalKey: key,
        document,
        readText,
        readInSteps,
        isLeftOver: hasNewEdits,
      });
  const items = place.isActionItems ? followItems(service, place, document, makeWhole) : undefined;
  /** Who writes what comes from no window. */
  let outsideWriter = NOBODY;

  const writeRecordSoon = () => {
    if (items) {
      items.writeSoon();
      return;
    }
    const now = Date.now();
    if (timer) clearTimeout(timer);
    else latest = now + LATEST_MS;
    const stepSoon = () => {
      const due = latest;
      doInSteps(() => writeStep(due));
    };
    timer = setTimeout(stepSoon, Math.max(0, Math.min(PAUSE_MS, latest - now)));
  };

  const writeStep = (due: number) => {
    // Somebody has asked for the text meanwhile, or the last one has left.
    if (!timer || large) return false;
    // Each edit that came while the text was read asked for it again. What was written since has time.
    if (due !== latest) return false;
    if (text.readAhead()) return true;
    writeRecord();
    return false;
  };

  /** What was written and deleted again, or letter by letter, takes less than the edits that it came in. */
  const shortenJournal = () => {
    const state = encodeStateAsUpdate(document);
    store.journals.replace(key, state);
    journalBytes = state.length;
    newBytes = 0;
    newEdits = 0;
  };

  /** Everybody comes back and brings along what isn't stored. Until it is, they see that they are cut off. */
  const breakOff = () => {
    isBroken = true;
    for (const connection of document.getConnections()) connection.webSocket.terminate();
  };

  // Runs before the sender is told that the edit is safe, and before anybody else sees it.
  document.onUpdate((_document, connection, update) => {
    try {
      // What waited for a large edit comes although that couldn't be stored: its window brings both again. And nobody would
      // ever remove what is stored for a canvas that was deleted meanwhile.
      if (isBroken || !record()) return;
      const writer: Person | undefined = connection?.context?.person;
      versions?.beforeEdit(writer ? { author_id: writer.id, source: "user" } : outsideWriter);
      onlyPiece = undefined;
      store.journals.add(key, update);
      hasNewEdits = true;
      journalBytes += update.length;
      newBytes += update.length;
      newEdits += 1;
      if (newBytes > MOST_NEW_BYTES || newEdits > MOST_NEW_EDITS) shortenJournal();
      writeRecordSoon();
      if (writer) showFilesNamedIn(store, update, writer, filePlace);
    } catch (error) {
      console.error(`An edit of ${place.canvasId} can't be stored`, error);
      breakOff();
    }
  });
  // Also what was stored before it was checked.
  const schema = place.isActionItems ? actionItemsSchema : canvasSchema;
  const sound = loaded?.sound ?? keepSound(document.getXmlFragment(TEXT), schema);
  items?.bringUpToDate(!hasNewEdits);
  if (hasNewEdits) writeRecordSoon();

  const showTitle = () => document.awareness.setLocalState({ title: record()?.title ?? "" });
  if (!place.isActionItems) showTitle();

  return {
    place,
    document,
    isBroken: () => isBroken,
    isTaking: () => isTaking,
    takeLargeEdit(edit, sender, space) {
      const taken = takeLargeEdit(document, sound, edit, sender, space, isRead);
      large = taken;
      const isOver = taken.isWhole
        .catch((error) => {
          if (taken.hasBegun()) breakOff();
          throw error;
        })
        .finally(() => {
          large = undefined;
          isTaking = undefined;
          if (timer) writeRecordSoon();
        });
      // Who sent the edit hears of a failure.
      isTaking = isOver.catch(() => {});
      return isOver;
    },
    showTitle,
    takeText(change, writer = ASSISTANT) {
      if (isWriting) return;
      makeWhole();
      const markdown = typeof change === "string" ? change : change(text.read());
      versions?.keepOthers(writer);
      outsideWriter = writer;
      try {
        text.replace(markdown);
      } finally {
        outsideWriter = NOBODY;
      }
    },
    takeItem(id, item) {
      makeWhole();
      items?.take(id, item);
    },
    keepVersion(chatId) {
      makeWhole();
      versions?.keep(chatId);
    },
    writeRecord: items ? items.write : writeRecord,
    readJournal: () => (onlyPiece ? [onlyPiece] : store.journals.read(key)),
    journalBytes: () => journalBytes,
    size: () => sizeOf(weight(), journalBytes),
    readAhead: () => timer !== undefined && !large && !isBroken && text.readAhead(),
    readInSteps,
    giveUp() {
      isBroken = true;
    },
    close() {
      let isGrown = false;
      try {
        large?.finish();
        if (!isBroken && record()) {
          writeRecord();
          items?.write();
          isGrown = hasNewEdits && isLong(document);
          if (hasNewEdits && !isGrown) store.journals.replace(key, encodeStateAsUpdate(document));
        }
      } catch (error) {
        // Every edit is in the journal, if not as short as it could be.
        console.error(`${place.canvasId} can't be put away`, error);
      }
      clearTimeout(timer);
      timer = undefined;
      items?.close();
      versions?.close();
      document.destroy();
      return isGrown;
    },
  };
}
