import type { Node, NodeType } from "@tiptap/pm/model";
import { alignLists } from "./align-lists";
import { type Word, wordsOfBlock } from "./block-words";

/** A difference between two versions of a document. Places are those in the newer one. */
export interface SnapshotDiffChange {
  readonly type: "added" | "removed";
  readonly from: number;
  /** The same as `from` for what was removed. */
  readonly to: number;
  /** The block, or what stood among the words. */
  readonly node?: Node;
  /** The removed words. */
  readonly text?: string;
}

/** Attributes that the editor changes by itself: they are no difference. */
const OWN_ATTRIBUTES = new Set(["id", "data-toc-id", "tight"]);

/** The differences between two lists of blocks, of which the newer begins at `start`. */
export function diffNodeLists(
  oldNodes: readonly Node[],
  newNodes: readonly Node[],
  start = 0,
  debug = false,
): SnapshotDiffChange[] {
  return diffLists(oldNodes, newNodes, start, { keyOf: nodeKeys(), debug });
}

type KeyOf = (node: Node) => number;

interface Comparison {
  readonly keyOf: KeyOf;
  readonly debug: boolean;
}

function diffLists(
  oldNodes: readonly Node[],
  newNodes: readonly Node[],
  start: number,
  comparison: Comparison,
): SnapshotDiffChange[] {
  const records = alignLists(oldNodes, newNodes, comparison.keyOf);
  if (comparison.debug) console.log("Raw Changes:", records);
  const last = records.at(-1)?.element;
  // The line at the end on which one can go on writing.
  if (last?.type.name === "paragraph" && last.childCount === 0) records.pop();

  const changes: SnapshotDiffChange[] = [];
  let place = start;
  for (let index = 0; index < records.length; ) {
    const runOf = (type: "unchanged" | "removed" | "added") => {
      const run: Node[] = [];
      for (; records[index]?.type === type; index++) run.push(records[index]?.element as Node);
      return run;
    };
    for (const node of runOf("unchanged")) place += node.nodeSize;
    const removed = runOf("removed");
    const added = runOf("added");
    const partners = pairByKind(removed, added);
    const paired = new Set(partners.values());
    for (const node of removed) {
      if (!paired.has(node)) changes.push({ type: "removed", from: place, to: place, node });
    }
    for (const node of added) {
      const partner = partners.get(node);
      if (partner) changes.push(...diffPair(partner, node, place, comparison));
      else changes.push({ type: "added", from: place, to: place + node.nodeSize, node });
      place += node.nodeSize;
    }
  }
  return changes;
}

/** For each removed node the first added one of its kind. A picture has nothing inside in which two could differ. */
function pairByKind(removed: readonly Node[], added: readonly Node[]): Map<Node, Node> {
  const waiting = new Map<NodeType, Node[]>();
  for (const node of removed) {
    const others = waiting.get(node.type);
    if (others) others.push(node);
    else waiting.set(node.type, [node]);
  }
  const partners = new Map<Node, Node>();
  for (const node of added) {
    const partner = node.isLeaf ? undefined : waiting.get(node.type)?.shift();
    if (partner) partners.set(node, partner);
  }
  return partners;
}

function diffPair(
  before: Node,
  after: Node,
  place: number,
  comparison: Comparison,
): readonly SnapshotDiffChange[] {
  if (before.isTextblock) {
    const { keyOf } = comparison;
    return diffTextWords(wordsOfBlock(before, keyOf), wordsOfBlock(after, keyOf), place);
  }
  return diffLists(before.children, after.children, place + 1, comparison);
}

/** The differences between the words of two blocks, of which the newer stands at `blockPos`. */
export function diffTextWords(
  oldText: readonly Word[],
  newText: readonly Word[],
  blockPos: number,
): SnapshotDiffChange[] {
  const changes: SnapshotDiffChange[] = [];
  let place = blockPos + 1;
  for (const { type, element } of alignLists(oldText, newText, ({ key }) => key)) {
    const { size, text, node } = element;
    const to = type === "removed" ? place : place + size;
    if (type !== "unchanged") {
      const last = changes.at(-1);
      // Words that follow each other are one change.
      const goesOn = last?.type === type && last.to === place && !last.node && !node;
      if (goesOn) changes.pop();
      const from = goesOn ? last.from : place;
      if (node) changes.push({ type, from, to, node });
      else if (type === "added") changes.push({ type, from, to });
      else changes.push({ type, from, to, text: (goesOn ? (last.text ?? "") : "") + text });
    }
    place = to;
  }
  return changes;
}

/** Numbers nodes such that two have the same one when nothing that people read in them differs. Marks don't count. */
function nodeKeys(): KeyOf {
  const known = new WeakMap<Node, number>();
  const numbers = new Map<string, number>();
  const keyOf = (node: Node): number => {
    const before = known.get(node);
    if (before !== undefined) return before;
    const description = describe(node, keyOf);
    const number = numbers.get(description) ?? numbers.size;
    numbers.set(description, number);
    known.set(node, number);
    return number;
  };
  return keyOf;
}

/** Written by hand: for thousands of blocks the general way takes several times as long. */
function describe(node: Node, keyOf: KeyOf): string {
  let description = node.type.name;
  for (const name in node.attrs) {
    const value: unknown = node.attrs[name];
    if (value === null || OWN_ATTRIBUTES.has(name)) continue;
    description += ` ${name}=${typeof value === "string" ? quote(value) : JSON.stringify(value)}`;
  }
  let text = node.text ?? "";
  // Marks part a text into several nodes.
  for (const child of node.children) {
    if (child.isText) {
      text += child.text;
      continue;
    }
    description += `${quote(text)}<${keyOf(child)}>`;
    text = "";
  }
  return description + quote(text);
}

/** With its length in front, no text can look like what follows it. */
const quote = (text: string) => `"${text.length}:${text}`;
