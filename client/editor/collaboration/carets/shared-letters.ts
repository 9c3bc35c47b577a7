import type { Node, Schema } from "@tiptap/pm/model";
import {
  AbstractType,
  ContentString,
  ContentType,
  type Doc,
  findIndexSS,
  getItem,
  getState,
  type ID,
  Item,
  isDeleted,
  mergeDeleteSets,
  type Transaction,
  XmlElement,
  type XmlFragment,
} from "yjs";

/**
 * A letter of a shared document, or what a caret can stand behind as well: another thing in a line, or the beginning
 * of a block.
 */
export interface Letter {
  /** Empty for the beginning of a block. */
  readonly sign: string;
  /** The window that wrote it, and its number among all that this window wrote. */
  readonly client: number;
  readonly clock: number;
  /** The place behind it in the document before a change; none when the change brought it. */
  readonly before: number | undefined;
  /** The place behind it in the document after the change; none when the change took it away. */
  readonly after: number | undefined;
  /** The place between blocks, after the change, where its block ends or, if that is gone, stood. */
  readonly blockEnd: number;
}

/** A change as an editor shows it: without what was left there that no editor can show, such as a list without items. */
export type DrawnChange = Pick<Transaction, "beforeState" | "deleteSet">;

/** `clearances` took away what nobody can show while the change was being drawn. */
export function drawnChange(change: Transaction, clearances: readonly Transaction[]): DrawnChange {
  const { beforeState, deleteSet } = change;
  if (clearances.length === 0) return { beforeState, deleteSet };
  return { beforeState, deleteSet: mergeDeleteSets([change, ...clearances].map((each) => each.deleteSet)) };
}

/** The letters of the blocks that a change touched, before and after; nothing when an editor shows something else. */
export function changedLetters(
  change: DrawnChange,
  shared: XmlFragment,
  before: Node,
  after: Node,
): Letter[] | undefined {
  const letters: Letter[] = [];
  const old = new Blocks(before);
  const current = new Blocks(after);
  for (let item = shared._start; item; item = item.right) {
    const oldBlock = wasThere(item, change) ? old.next() : undefined;
    const block = item.deleted ? undefined : current.next();
    if (oldBlock?.node === block?.node) continue;
    const found = lettersOf(item, change, before.type.schema);
    const oldPlaces = oldBlock ? placesIn(oldBlock) : [];
    const places = block ? placesIn(block) : [];
    if (found.filter((each) => each.wasThere).length !== oldPlaces.length) return undefined;
    if (found.filter((each) => each.isThere).length !== places.length) return undefined;
    const blockEnd = current.position;
    let [oldIndex, index] = [0, 0];
    for (const each of found) {
      letters.push({
        sign: each.sign,
        client: each.client,
        clock: each.clock,
        before: each.wasThere ? oldPlaces[oldIndex++] : undefined,
        after: each.isThere ? places[index++] : undefined,
        blockEnd,
      });
    }
  }
  return letters;
}

/** Whether a change took away a text, or wrote or deleted in it. */
export function isTextTouched({ doc, changed }: Transaction, text: ID | null): boolean {
  const item = text && getItem(doc.store, text);
  if (!item || item.deleted) return true;
  return item.content instanceof ContentType && changed.has(item.content.type);
}

/** The texts in which a window wrote since its letter of that number. */
export function textsWrittenSince({ store }: Doc, client: number, clock: number): ID[] {
  const written = store.clients.get(client) ?? [];
  if (clock >= getState(store, client)) return [];
  const recent = written.slice(findIndexSS(written, clock));
  const texts = recent.flatMap((item) =>
    item instanceof Item && item.parent instanceof AbstractType ? [item.parent._item?.id ?? null] : [],
  );
  return [...new Set(texts)].filter((text) => text !== null);
}

interface PlacedBlock {
  readonly node: Node;
  readonly position: number;
}

/** The blocks of a document, one after the other. */
class Blocks {
  readonly #document: Node;
  #index = 0;
  /** The position at which the next block begins. */
  position = 0;

  constructor(document: Node) {
    this.#document = document;
  }

  next(): PlacedBlock | undefined {
    const node = this.#document.maybeChild(this.#index++);
    if (!node) return undefined;
    const { position } = this;
    this.position += node.nodeSize;
    return { node, position };
  }
}

/** The places in a block at which a caret can stand, as many as there are letters in the shared document. */
function placesIn({ node: block, position: start }: PlacedBlock): number[] {
  const places: number[] = [];
  const add = (node: Node, position: number) => {
    if (node.isTextblock) places.push(position + 1);
    else if (node.isInline) {
      for (let index = 1; index <= node.nodeSize; index++) places.push(position + index);
    }
  };
  add(block, start);
  block.descendants((node, position) => add(node, start + 1 + position));
  return places;
}

interface SharedLetter extends Pick<Letter, "sign" | "client" | "clock"> {
  readonly wasThere: boolean;
  readonly isThere: boolean;
}

function lettersOf(item: Item, change: DrawnChange, schema: Schema): SharedLetter[] {
  const { client, clock } = item.id;
  const found = { client, clock, wasThere: wasThere(item, change), isThere: !item.deleted };
  if (!found.wasThere && !found.isThere) return [];
  const { content } = item;
  if (content instanceof ContentString) {
    return content.str.split("").map((sign, index) => ({ ...found, sign, clock: clock + index }));
  }
  if (!(content instanceof ContentType)) return [];
  const kind = content.type instanceof XmlElement ? schema.nodes[content.type.nodeName] : undefined;
  if (kind?.isInline) return [{ ...found, sign: kind.name }];
  const inside = itemsOf(content.type).flatMap((each) => lettersOf(each, change, schema));
  return kind?.isTextblock ? [{ ...found, sign: "" }, ...inside] : inside;
}

function itemsOf(type: AbstractType<unknown>): Item[] {
  const items: Item[] = [];
  for (let item = type._start; item; item = item.right) items.push(item);
  return items;
}

function wasThere({ id, deleted }: Item, { beforeState, deleteSet }: DrawnChange): boolean {
  const isNew = id.clock >= (beforeState.get(id.client) ?? 0);
  return !isNew && (!deleted || isDeleted(deleteSet, id));
}
