import type { Node } from "@tiptap/pm/model";
import { prosemirrorToYXmlFragment, updateYFragment } from "@tiptap/y-tiptap";
import { Doc, encodeStateAsUpdate, XmlElement, type XmlFragment } from "yjs";
import type { ActionItem } from "@/api/types";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { markOrigin } from "@/shared/collaboration/document-origin";
import { actionItem } from "@/shared/document/schema/action-items/action-item";
import { actionItemsSchema } from "@/shared/document/schema/document-schema";
import { hasSameState } from "../records/action-items";
import { readBlock, TEXT } from "./canvas-text";

/** The first state of a document of proposed changes: their cards, one below the other. */
export function documentStateFromItems(items: readonly ActionItem[]): Uint8Array {
  const shared = new Doc();
  const cards = items.map(cardOf);
  prosemirrorToYXmlFragment(actionItemsSchema.topNodeType.create(null, cards), shared.getXmlFragment(TEXT));
  markOrigin(shared);
  return encodeStateAsUpdate(shared);
}

export interface ShownItem {
  readonly item: ActionItem;
  /** What somebody's window says is being done with it. */
  readonly loadingText: string | null;
}

/**
 * Mends what a document lacks that was changed while it couldn't be reached, or by a window that has gone since. Where
 * the records hold all that people wrote, cards are also laid out as they are today.
 */
export function bringUpToDate(shared: Doc, items: readonly ActionItem[], areWritten: boolean): void {
  for (const item of items) {
    const [card] = cardsOf(shared.getXmlFragment(TEXT), item.id);
    const node = card && readBlock(actionItemsSchema, card);
    const isOld = areWritten && !node?.eq(cardOf(item));
    if (!node || isOld || !hasSameState(Object(node.attrs.actionItem), item)) putCard(shared, item);
    else if (node.attrs.loadingText) card.removeAttribute("loadingText");
  }
}

/** The changes as people have left their cards. Those whose cards nobody touched since they were read are known. */
export function readItems(shared: Doc, known: WeakMap<XmlElement, ShownItem>): ShownItem[] {
  return cardsIn(shared.getXmlFragment(TEXT)).flatMap((card) => {
    const shown = known.get(card) ?? readCard(card);
    if (shown) known.set(card, shown);
    return shown ?? [];
  });
}

/** Nothing for a card without a change: a window may have written anything. */
function readCard(card: XmlElement): ShownItem | undefined {
  const node = readBlock(actionItemsSchema, card);
  const { action } = Object(node.attrs.actionItem);
  const item = typeof Object(action).type === "string" ? rebuildActionItemFromFields(node) : null;
  return item ? { item, loadingText: node.attrs.loadingText } : undefined;
}

/** The changes that have a card. */
export function idsIn(shared: Doc): Set<string> {
  const ids = cardsIn(shared.getXmlFragment(TEXT)).map((card) => card.getAttribute("actionItemId"));
  return new Set(ids.filter((id) => id !== undefined));
}

export function clearLoadingText(shared: Doc, itemId: string): void {
  for (const card of cardsOf(shared.getXmlFragment(TEXT), itemId)) card.removeAttribute("loadingText");
}

/** Shows a new copy of a change to everybody, in place of the card that stands there, or below all others. */
export function putCard(shared: Doc, item: ActionItem): void {
  const document = shared.getXmlFragment(TEXT);
  const card = cardOf(item);
  shared.transact(() => {
    const [first, ...doubles] = cardsOf(document, item.id);
    for (const double of doubles) removeCard(document, double);
    updateYFragment(shared, first ?? addCard(document), card, { mapping: new Map(), isOMark: new Map() });
  });
}

export function removeCards(shared: Doc, itemId: string): void {
  const document = shared.getXmlFragment(TEXT);
  shared.transact(() => {
    for (const card of cardsOf(document, itemId)) removeCard(document, card);
  });
}

function cardOf(item: ActionItem): Node {
  return buildActionItemNode(actionItemsSchema, item);
}

function cardsOf(document: XmlFragment, itemId: string): XmlElement[] {
  return cardsIn(document).filter((card) => card.getAttribute("actionItemId") === itemId);
}

function cardsIn(document: XmlFragment): XmlElement[] {
  return document.toArray().filter(isCard);
}

function isCard(block: unknown): block is XmlElement {
  return block instanceof XmlElement && block.nodeName === actionItem.name;
}

/** What is out of date stands below everything else. */
function addCard(document: XmlFragment): XmlElement {
  const card = new XmlElement(actionItem.name);
  document.insert(document.toArray().findLastIndex(isCard) + 1, [card]);
  return card;
}

function removeCard(document: XmlFragment, card: XmlElement): void {
  document.delete(document.toArray().indexOf(card), 1);
}
