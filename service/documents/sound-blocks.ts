import type { AttributeSpec, Schema } from "@tiptap/pm/model";
import { ContentType, type Item, type Transaction, XmlElement, type XmlFragment, XmlText } from "yjs";

/** So many blocks may stand in each other. Lists in lists are deep at ten. */
export const DEEPEST = 100;

/** Windows lay a table out by all the places that its cells cover: 400 cells of 1,000 by 1,000 take minutes. */
const WIDEST_CELL = 100;

const within = (smallest: number, largest: number) => (value: unknown) =>
  Number.isInteger(value) && Number(value) >= smallest && Number(value) <= largest;
const isSize = (value: unknown) => value === null || typeof value === "string" || Number.isFinite(value);
const isListOf = (isEntry: (entry: unknown) => boolean) => (value: unknown) =>
  value === null || (Array.isArray(value) && value.every(isEntry));

/** What attributes may be whose usual value doesn't say it. Heading and cells of any size take minutes to draw. */
const CHECKS: Readonly<Record<string, (value: unknown) => boolean>> = {
  level: within(1, 6),
  colspan: within(1, WIDEST_CELL),
  rowspan: within(1, WIDEST_CELL),
  start: within(0, 999_999_999),
  width: isSize,
  height: isSize,
  colwidth: isListOf(Number.isFinite),
  uploaderId: (value) => value === null || Number.isInteger(value),
  selectedOptions: isListOf((option) => typeof Object(option).key === "string"),
};

/** A text that is kept sound. */
export interface SoundText {
  /** From now on an edit comes in pieces: blocks stand empty until the next piece fills them. */
  wait(): void;
  /** The edit is whole. */
  goOn(): void;
  /** Whether anything had to be mended so far. */
  hasMended(): boolean;
}

/**
 * Keeps a shared text such that every window can draw it and the service can write it down. Windows send what they
 * like: an attribute that its block can't have is the usual one before anybody else sees it, and what no text can hold
 * is gone.
 */
export function keepSound(text: XmlFragment, schema: Schema): SoundText {
  let emptied: Set<XmlFragment> | undefined;
  let hasMended = false;
  const canHold = (inner: unknown, depth: number) => {
    if (inner instanceof XmlText) return depth > 0;
    const isBlock = inner instanceof XmlElement && inner.nodeName !== "text";
    return isBlock && inner.nodeName !== schema.topNodeType.name && depth < DEEPEST;
  };
  /** Two people who each remove one of the last two rows leave a table that no window can draw. */
  const removeEmptied = (block: unknown, transaction: Transaction) => {
    if (!(block instanceof XmlElement) || block.length > 0) return;
    if (schema.nodes[block.nodeName]?.contentMatch.validEnd !== false) return;
    const { parent } = block;
    hasMended = true;
    block._item?.delete(transaction);
    removeEmptied(parent, transaction);
  };
  const mend = (
    block: XmlFragment,
    depth: number,
    transaction: Transaction,
    isNew: (item: Item) => boolean = () => true,
  ) => {
    // Yjs would list what is new in a time that grows with its square.
    for (let item = block._start; item; item = item.right) {
      if (item.deleted) continue;
      const inner = item.content instanceof ContentType ? item.content.type : undefined;
      // By way of the block it would travel in a message of its own, behind the one that windows fail to draw.
      if (!canHold(inner, depth)) {
        hasMended = true;
        item.delete(transaction);
      } else if (inner instanceof XmlElement && isNew(item)) mend(inner, depth + 1, transaction);
    }
    if (!(block instanceof XmlElement)) return;
    const known = schema.nodes[block.nodeName]?.spec.attrs ?? {};
    for (const [name, value] of Object.entries(block.getAttributes())) {
      const attribute = known[name];
      // Set, not removed: so it travels in the same message as the wrong one, and takes its place at once.
      if (!attribute || isSound(name, value, attribute)) continue;
      hasMended = true;
      block.setAttribute(name, attribute.default);
    }
    if (emptied && block.length === 0) emptied.add(block);
    else removeEmptied(block, transaction);
  };

  text.doc?.transact((transaction) => mend(text, 0, transaction));
  text.observeDeep((events, transaction) => {
    for (const event of events) {
      // Words change with every key press, and have no attributes.
      if (event.target instanceof XmlText) continue;
      mend(event.target as XmlFragment, event.path.length, transaction, (item) => event.adds(item));
    }
  });
  return {
    hasMended: () => hasMended,
    wait() {
      emptied ??= new Set();
    },
    goOn() {
      const left = emptied ?? [];
      emptied = undefined;
      text.doc?.transact((transaction) => {
        for (const block of left) if (!block._item?.deleted) removeEmptied(block, transaction);
      });
    },
  };
}

function isSound(name: string, value: unknown, { default: usual, validate }: AttributeSpec): boolean {
  if (typeof validate === "function") return passes(() => validate(value));
  const check = CHECKS[name];
  if (check) return check(value);
  if (usual === null) return value === null || typeof value === "string";
  return usual === undefined || (value !== null && typeof value === typeof usual);
}

function passes(check: () => void): boolean {
  try {
    check();
    return true;
  } catch {
    // A schema refuses a value by an error.
    return false;
  }
}
