import { Fragment, type Node, type NodeType } from "@tiptap/pm/model";
import { diffArrays } from "diff";
import { readDocument } from "@/shared/document/markdown/engines";
import { tableGrid } from "@/shared/document/markdown/table-grid";
import { withoutLastNewlines } from "@/shared/document/markdown/trim-newlines";
import { BLANK_LINE, writeEachBlock, writeMarkdown } from "@/shared/document/markdown/write-markdown";
import { headingsWithText } from "@/shared/document/schema/headings";

/** Texts with more differences than this have nothing to do with each other: finding all would take seconds. */
const MOST_DIFFERENCES = 500;

/** No text below a blank line belongs to them. */
const ENDED: ReadonlySet<string> = new Set(["paragraph", "table"]);

/** What people set and markdown has no place for. */
const UNSAID_ATTRIBUTES = ["colwidth", "colspan", "rowspan", "textAlign", "type", "mentionId"] as const;
const UNSAID_MARK = "textStyle";

/**
 * The document as the markdown says. What reads the same stays the same block, with all that only it knows, such as the
 * widths of a table's columns; and only the stretch that differs is read at all.
 */
export function changedText(document: Node, markdown: string): Node {
  const wanted = withoutLastNewlines(markdown.includes("\r") ? markdown.replace(/\r\n?/g, "\n") : markdown);
  const texts = writeEachBlock(document);
  // Below the text people may have begun a line.
  const end = texts.findLastIndex(Boolean) + 1 || texts.length;
  const { children } = document;
  const kept = sameBlocks(texts.slice(0, end), wanted, (index) =>
    ENDED.has(children[index]?.type.name ?? ""),
  );
  if (kept.isAll) return document;

  const [start, stop] = [kept.atStart, end - kept.atEnd];
  const fresh = readDocument("legacy", document.type.schema, kept.rest);
  const headings = new Set(headingsWithText(fresh).map(({ node }) => node.textContent));
  return document.copy(
    Fragment.from([
      ...children.slice(0, start),
      ...(kept.rest ? merge(children.slice(start, stop), fresh.children, headings) : []),
      ...children.slice(stop),
    ]),
  );
}

interface SameBlocks {
  readonly isAll: boolean;
  /** How many blocks stay at either end. */
  readonly atStart: number;
  readonly atEnd: number;
  /** The text between them. */
  readonly rest: string;
}

function sameBlocks(
  texts: readonly string[],
  wanted: string,
  isEnded: (index: number) => boolean,
): SameBlocks {
  const { length } = texts;
  const room = BLANK_LINE.length;
  let atStart = 0;
  let from = 0;
  for (const text of texts) {
    if (!wanted.startsWith(text, from)) break;
    const next = from + text.length;
    if (next === wanted.length && atStart === length - 1) {
      return { isAll: true, atStart: length, atEnd: 0, rest: "" };
    }
    if (!wanted.startsWith(BLANK_LINE, next)) break;
    from = next + room;
    atStart++;
  }
  let atEnd = 0;
  let to = wanted.length;
  while (atStart + atEnd < length) {
    const text = texts[length - 1 - atEnd] ?? "";
    const begin = to - text.length;
    if (begin < from || !wanted.endsWith(text, to) || !wanted.endsWith(BLANK_LINE, begin)) break;
    to = begin - room;
    atEnd++;
  }
  // A list goes on after a blank line, and a text doesn't begin with three dashes: the neighbours are read too.
  const isNeighbour = (text = "") => text !== "" && !text.startsWith("---");
  // What is added below a paragraph needn't have that read, which may be a long one.
  const isAlone =
    texts[atStart - 1] !== "" && isEnded(atStart - 1) && /^(?!---)\S/.test(wanted.slice(from, from + 3));
  while (atStart > 0 && !isAlone) if (isNeighbour(texts[--atStart])) break;
  while (atEnd > 0) if (isNeighbour(texts[length - atEnd--])) break;

  const lengthOf = (some: readonly string[]) => some.reduce((sum, text) => sum + text.length + room, 0);
  const rest = wanted.slice(
    lengthOf(texts.slice(0, atStart)),
    wanted.length - lengthOf(texts.slice(length - atEnd)),
  );
  return { isAll: false, atStart, atEnd, rest };
}

/** The new nodes, or the old ones where they say the same. `headings` stay somewhere in the text. */
function merge(old: readonly Node[], fresh: readonly Node[], headings: ReadonlySet<string>): Node[] {
  const changes = diffArrays(old.map(said), fresh.map(said), { maxEditLength: MOST_DIFFERENCES });
  if (!changes) return pair(old, fresh, headings);
  const merged: Node[] = [];
  let gone: readonly Node[] = [];
  let [oldPlace, freshPlace] = [0, 0];
  for (const { added, removed, count } of changes) {
    if (removed) {
      gone = old.slice(oldPlace, oldPlace + count);
    } else if (added) {
      merged.push(...pair(gone, fresh.slice(freshPlace, freshPlace + count), headings));
    } else {
      merged.push(...old.slice(oldPlace, oldPlace + count));
    }
    if (!removed) gone = [];
    if (!removed) freshPlace += count;
    if (!added) oldPlace += count;
  }
  return merged;
}

/** Takes each new node for the next old one of its kind, changed. */
function pair(old: readonly Node[], fresh: readonly Node[], headings: ReadonlySet<string>): Node[] {
  let next = 0;
  const usedUp = new Set<NodeType>();
  return fresh.map((node) => {
    if (usedUp.has(node.type)) return node;
    let place = next;
    while (place < old.length && old[place]?.type !== node.type) place++;
    const before = old[place];
    if (!before) {
      usedUp.add(node.type);
      return node;
    }
    next = place + 1;
    return changed(before, node, headings);
  });
}

function changed(old: Node, fresh: Node, headings: ReadonlySet<string>): Node {
  const attributes = { ...fresh.attrs };
  for (const name of UNSAID_ATTRIBUTES) if (name in attributes) attributes[name] = old.attrs[name];
  if (old.type.name === "heading" && !headings.has(old.textContent)) {
    // It has another name now, and links still lead to it.
    Object.assign(attributes, { id: old.attrs.id, "data-toc-id": old.attrs["data-toc-id"] });
  }
  if (old.type.name === "table")
    return changedTable(old, fresh.type.create(attributes, fresh.content), headings);
  const content = fresh.isTextblock
    ? changedLine(old.content, fresh.content)
    : Fragment.from(merge(old.children, withoutFilling(old, fresh), headings));
  return fresh.type.create(attributes, content, fresh.marks);
}

/** The places of a row's columns, in a table whose cells may reach down into it. */
const rowPlaces = new WeakMap<Node, ReturnType<typeof tableGrid>["rows"][number]>();

function changedTable(old: Node, fresh: Node, headings: ReadonlySet<string>): Node {
  const { rows, isWhole } = tableGrid(old);
  for (const [index, row] of old.children.entries()) rowPlaces.set(row, rows[index] ?? []);
  const merged = fresh.copy(Fragment.from(merge(old.children, fresh.children, headings)));
  // A row that came or went in the middle of a joined cell, or words where it stood: it can't stay joined.
  return isWhole && !tableGrid(merged).isWhole ? fresh : merged;
}

/** Where joined cells reach, markdown has empty ones. */
function withoutFilling(old: Node, { children }: Node): readonly Node[] {
  const places = rowPlaces.get(old);
  return places
    ? children.filter((cell, column) => places[column] !== null || writeMarkdown(cell))
    : children;
}

/** Only the words between the first and the last difference are new. */
function changedLine(old: Fragment, fresh: Fragment): Fragment {
  const [before, after] = [plain(old), plain(fresh)];
  const start = before.findDiffStart(after);
  const end = before.findDiffEnd(after);
  if (start === null || !end) return old;
  // Of a letter that was doubled, both ends claim the same one.
  const overlap = Math.max(0, start - Math.min(end.a, end.b));
  return old
    .cut(0, start)
    .append(fresh.cut(start, end.b + overlap))
    .append(old.cut(end.a + overlap));
}

/** A line with what markdown says of it. */
function plain(line: Fragment): Fragment {
  return Fragment.fromArray(
    line.content.map((node) => {
      const marks = node.marks.filter(({ type }) => type.name !== UNSAID_MARK);
      return "mentionId" in node.attrs
        ? node.type.create({ ...node.attrs, mentionId: null }, node.content, marks)
        : node.mark(marks);
    }),
  );
}

const texts = new WeakMap<Node, string>();

function said(node: Node): string {
  // The rows above it may have changed since it was compared last.
  if (node.type.name === "tableRow") return saidInRow(node);
  const text = texts.get(node) ?? `${node.type.name} ${node.attrs.checked ?? ""} ${writeMarkdown(node)}`;
  texts.set(node, text);
  return text;
}

/** What stands in which column. The first cell tells whether the row is the table's head. */
function saidInRow(row: Node): string {
  const cells = (rowPlaces.get(row) ?? row.children).map((cell) => (cell ? writeMarkdown(cell) : ""));
  return `${row.firstChild?.type.name} ${cells.join("|").replace(/\|+$/, "")}`;
}
