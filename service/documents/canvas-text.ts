import type { Attrs, Node, Schema } from "@tiptap/pm/model";
import { Transform } from "@tiptap/pm/transform";
import { prosemirrorToYXmlFragment, updateYFragment } from "@tiptap/y-tiptap";
import { applyUpdate, Doc, encodeStateAsUpdate, XmlElement, XmlText } from "yjs";
import { markOrigin } from "@/shared/collaboration/document-origin";
import { readDocument, writeDocument } from "@/shared/document/markdown/engines";
import { writeMarkdown } from "@/shared/document/markdown/write-markdown";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { headingsWithText, missingAnchors, withAnchors } from "@/shared/document/schema/headings";
import { addLastLine } from "@/shared/document/schema/last-line";
import { changedText } from "./changed-text";

/** Under this name editors find the text in a shared document. */
export const TEXT = "default";

/**
 * The first state of a canvas's shared document. Each call makes another one: a document that took in two would
 * hold the text twice.
 */
export function documentStateFromMarkdown(markdown: string): Uint8Array {
  const shared = new Doc();
  const text = completed(readDocument("legacy", canvasSchema, markdown));
  prosemirrorToYXmlFragment(text, shared.getXmlFragment(TEXT));
  if (text.textContent === "") prepareFirstLine(shared);
  markOrigin(shared);
  return encodeStateAsUpdate(shared);
}

export function markdownFromDocumentState(state: Uint8Array): string {
  const shared = new Doc();
  applyUpdate(shared, state);
  return followText(shared).read();
}

/** Two people who begin an empty canvas at the same moment write into one text, not into two that must be joined. */
function prepareFirstLine(shared: Doc): void {
  const line = shared.getXmlFragment(TEXT).get(0);
  if (line instanceof XmlElement && line.length === 0) line.insert(0, [new XmlText()]);
}

/** As many blocks as are read in a few milliseconds. */
const BLOCKS_AHEAD = 50;
/** Letters, and beginnings and ends of blocks. A single paragraph or table may have more. */
const MUCH = 20_000;

/** A canvas's shared document as markdown. Only what changed since it was read last costs anything. */
export interface FollowedText {
  read(): string;
  /** Reads some of what has changed, and answers whether there is more. */
  readAhead(): boolean;
  /** Reads all of it as it stands now, some with each turn. */
  readInTurns(): Iterator<void>;
  /** Lets the document read as the markdown says. Blocks that stay the same keep what people do in them. */
  replace(markdown: string): void;
}

export function followText(shared: Doc): FollowedText {
  const text = shared.getXmlFragment(TEXT);
  const known: ReadBlocks = new WeakMap();
  /** Begun once by `readAhead`: looking at each step for what is unread takes longer than reading. */
  let ahead: Iterator<void> | undefined;
  text.observeDeep((events) => {
    ahead = undefined;
    for (const { target } of events) {
      for (let block: typeof target | null = target; block; block = block.parent) known.delete(block);
    }
  });
  const blocks = () => text.toArray().filter((block) => block instanceof XmlElement);
  const nodeOf = (block: XmlElement) => readBlock(canvasSchema, block, known);
  // The words of a node that was written once are remembered with it.
  const nodeWith = (some: XmlElement[]) => canvasSchema.topNodeType.create(null, some.map(nodeOf));
  const write = (some: XmlElement[]) => writeDocument("legacy", nodeWith(some));
  /** What stands in it is remembered, too, as nodes and as their texts. */
  function* readPartsOf(block: XmlElement): Generator<void> {
    const parts = block.toArray().filter((part) => part instanceof XmlElement && !known.has(part));
    const type = canvasSchema.nodes[block.nodeName];
    while (type && parts.length > BLOCKS_AHEAD) {
      const next = parts.splice(-BLOCKS_AHEAD) as XmlElement[];
      const nodes = next.flatMap((part) => readNodes(canvasSchema, part, known));
      writeMarkdown(type.create(block.getAttributes(), nodes));
      yield;
    }
  }
  function* readInTurns(): Generator<void> {
    const unread = blocks().filter((block) => !known.has(block));
    while (unread.length > 0) {
      const next = unread.splice(-BLOCKS_AHEAD);
      for (const block of next) yield* readPartsOf(block);
      const isMuch = nodeWith(next).nodeSize > MUCH;
      if (isMuch) yield;
      write(next);
      if (isMuch || unread.length > 0) yield;
    }
  }
  return {
    read: () => write(blocks()),
    readAhead() {
      ahead ??= readInTurns();
      return !ahead.next().done;
    },
    readInTurns,
    replace(markdown) {
      const all = blocks();
      const before = nodeWith(all);
      const after = changedText(before, markdown);
      if (after === before) return;
      const wanted = completed(after, before);
      if (hasSameBlocks(before, wanted)) {
        shared.transact(() => {
          for (const [index, block] of all.entries()) {
            const node = wanted.child(index);
            if (node !== before.child(index)) updateYFragment(shared, block, node, knownNodes());
          }
        });
      } else {
        updateYFragment(shared, text, wanted, knownNodes(all.map((block) => [block, nodeOf(block)])));
      }
    },
  };
}

/** Then each block can be changed on its own, which is quicker in a long text. */
function hasSameBlocks(before: Node, after: Node): boolean {
  return (
    before.childCount === after.childCount &&
    before.children.every(({ type }, index) => type === after.child(index).type)
  );
}

function knownNodes(entries: [XmlElement, Node][] = []) {
  return { mapping: new Map(entries), isOMark: new Map() };
}

/** Blocks of a shared document that were read, each with what stands in it. */
type ReadBlocks = WeakMap<object, readonly Node[]>;

/** A block of a shared document as a node of the schema. */
export function readBlock(schema: Schema, block: XmlElement, known: ReadBlocks = new WeakMap()): Node {
  const nodes = readNodes(schema, block, known);
  const [node] = nodes;
  if (node && nodes.length === 1) return node;
  const all = schema.topNodeType.create(null, nodes);
  known.set(block, [all]);
  return all;
}

/** Other clients may write blocks and marks that nobody here knows: the words in them are read all the same. */
function readNodes(schema: Schema, block: XmlElement, known: ReadBlocks): readonly Node[] {
  const found = known.get(block);
  if (found) return found;
  const content = block.toArray().flatMap((inner) => {
    if (inner instanceof XmlText) return readWords(schema, inner);
    return inner instanceof XmlElement ? readNodes(schema, inner, known) : [];
  });
  const type = schema.nodes[block.nodeName];
  let nodes = content;
  if (type) nodes = type.isText ? [] : [type.create(block.getAttributes(), content)];
  else if (content.some((inner) => inner.isInline)) nodes = [schema.node("paragraph", null, content)];
  known.set(block, nodes);
  return nodes;
}

interface Words {
  readonly insert: unknown;
  readonly attributes?: Readonly<Record<string, Attrs>>;
}

function readWords(schema: Schema, text: XmlText): Node[] {
  return text.toDelta().flatMap(({ insert, attributes = {} }: Words) => {
    if (typeof insert !== "string" || !insert) return [];
    const marks = Object.keys(attributes).flatMap(
      (name) => schema.marks[name]?.create(attributes[name]) ?? [],
    );
    return schema.text(insert, marks);
  });
}

/** The words of a text's first heading. */
export function firstHeading(markdown: string): string | undefined {
  const [heading] = headingsWithText(readDocument("legacy", canvasSchema, markdown));
  return heading?.node.textContent.trim();
}

/**
 * Headings get their anchors here, and the text its last line, so that opening a canvas changes nothing in it. A heading
 * that stood elsewhere before takes its anchor along.
 */
function completed(text: Node, before?: Node): Node {
  const transform = new Transform(text);
  addLastLine(transform);
  const taken = new Set(before && headingsWithText(text).map(({ node }) => node.attrs["data-toc-id"]));
  const left = new Map<string, Node[]>();
  for (const { node } of before ? headingsWithText(before).reverse() : []) {
    if (taken.has(node.attrs["data-toc-id"])) continue;
    const named = left.get(node.textContent) ?? [];
    named.push(node);
    left.set(node.textContent, named);
  }
  const anchorOf = ({ textContent }: Node): string =>
    left.get(textContent)?.pop()?.attrs["data-toc-id"] ?? crypto.randomUUID();
  return withAnchors(transform.doc, missingAnchors(text, anchorOf));
}
