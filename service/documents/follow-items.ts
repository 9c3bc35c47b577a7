import { type Doc, XmlElement } from "yjs";
import type { ActionItem } from "@/api/types";
import { isSameValue } from "@/shared/action-items/record/same-value";
import type { CollaborationDocument } from "@/shared/collaboration/document-name";
import { isBeingDecided } from "../action-items/decisions";
import { removeItem } from "../action-items/save-item";
import type { ServiceContext } from "../context";
import { type ActionItemRecord, actionItems, actionItemsOf } from "../records/action-items";
import { TEXT } from "./canvas-text";
import {
  bringUpToDate,
  clearLoadingText,
  idsIn,
  putCard,
  readItems,
  removeCards,
  type ShownItem,
} from "./item-cards";

/** The records follow what people write in cards so long after it. */
const PAUSE_MS = 1000;

/** A window that has closed meanwhile leaves its card busy for everybody, but no longer than this. */
const LONGEST_PROGRESS_MS = 10_000;

/** The proposed changes of a shared document, in step with their records. */
interface FollowedItems {
  /** Shows a new copy of a change, or takes away the card of one that is gone. */
  take(id: string, item: ActionItem | undefined): void;
  /** Mends what was changed while nobody had the document open. `areWritten`: the records hold all that people wrote. */
  bringUpToDate(areWritten: boolean): void;
  /** People have changed something in the cards. */
  writeSoon(): void;
  /** Lets the records say what the cards say, if anything has changed. */
  write(): void;
  close(): void;
}

/** @param makeWhole Takes in the rest of an edit that comes in pieces. */
export function followItems(
  service: ServiceContext,
  place: CollaborationDocument,
  document: Doc,
  makeWhole: () => void,
): FollowedItems {
  const { store, clock } = service;
  const known = new WeakMap<XmlElement, ShownItem>();
  const cards = document.getXmlFragment(TEXT);
  /** Since when cards have been busy without anything being done. */
  const busySince = new Map<string, number>();
  /** A card that goes takes its change along. */
  let present = new Set<string>();
  let timer: NodeJS.Timeout | undefined;
  let progressTimer: NodeJS.Timeout | undefined;
  let isWriting = false;

  cards.observeDeep((events) => {
    for (const { target } of events) {
      let block = target;
      while (block.parent && block.parent !== cards) block = block.parent;
      if (block instanceof XmlElement) known.delete(block);
    }
  });

  const write = () => {
    makeWhole();
    clearTimeout(timer);
    timer = undefined;
    isWriting = true;
    try {
      const shown = readItems(document, known);
      for (const { item } of shown) writeItem(service, place, item);
      const ids = idsIn(document);
      for (const id of present) if (!ids.has(id)) removeItem(service, id);
      present = ids;
      endLeftProgress(shown);
    } catch (error) {
      console.error(`The proposed changes of ${place.canvasId} can't be taken from their document`, error);
    } finally {
      isWriting = false;
    }
  };
  const endLeftProgress = (shown: readonly ShownItem[]) => {
    const left = shown.filter(({ item, loadingText }) => loadingText && !isBeingDecided(store, item.id));
    const ids = new Set(left.map(({ item }) => item.id));
    for (const id of busySince.keys()) if (!ids.has(id)) busySince.delete(id);
    for (const id of ids) {
      const since = busySince.get(id) ?? clock.now();
      busySince.set(id, since);
      if (clock.now() - since >= LONGEST_PROGRESS_MS) clearLoadingText(document, id);
    }
    clearTimeout(progressTimer);
    if (ids.size > 0) progressTimer = setTimeout(write, LONGEST_PROGRESS_MS);
  };

  return {
    take(id, item) {
      if (isWriting) return;
      if (item) putCard(document, item);
      else removeCards(document, id);
    },
    bringUpToDate(areWritten) {
      const items = itemRecordsIn(service, place).map(({ item }) => item);
      bringUpToDate(document, items, areWritten);
      present = new Set(items.map(({ id }) => id));
    },
    writeSoon() {
      timer ??= setTimeout(write, PAUSE_MS);
    },
    write() {
      if (timer) write();
    },
    close() {
      clearTimeout(timer);
      clearTimeout(progressTimer);
    },
  };
}

/** The changes whose cards stand in a document. */
export function itemRecordsIn(
  { store }: ServiceContext,
  { canvasId, actionItemId }: CollaborationDocument,
): readonly ActionItemRecord[] {
  if (!actionItemId) return actionItemsOf(store, canvasId);
  const record = actionItems(store).get(actionItemId);
  return record?.canvas_id === canvasId ? [record] : [];
}

/** Of what a card says only the change itself is people's to edit, and only until it is decided. */
function writeItem({ store }: ServiceContext, { canvasId }: CollaborationDocument, shown: ActionItem): void {
  const record = actionItems(store).get(shown.id);
  if (record?.canvas_id !== canvasId) return;
  const { action, is_collapsed = false, result } = record.item;
  const edited = result ? action : { ...shown.action, type: action.type };
  if (isSameValue(edited, action) && (shown.is_collapsed ?? false) === is_collapsed) return;
  const item = { ...record.item, action: edited, is_collapsed: shown.is_collapsed ?? false };
  actionItems(store).put({ ...record, item });
}
