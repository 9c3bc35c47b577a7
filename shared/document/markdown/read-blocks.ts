/*
 * Turns the tree of markdown-it tokens into ProseMirror nodes. The type of a token picks its
 * reader; readers of containers come back to readBlocks for their branches, while paragraphs and
 * headings hand their inline tokens to readInline. Node types come from the schema that is passed
 * along, and where one is missing, several readers fall back to a plainer type or to the bare
 * content.
 */
import type { Node, NodeType, Schema } from "@tiptap/pm/model";
import type { Token } from "markdown-it";
import {
  ACTION_ITEM_INFO,
  isActionItem,
  parseActionItemJson,
} from "@/shared/action-items/action-item-markdown";
import { type Branch, make, textBlocks } from "./build-nodes";
import { readInline } from "./read-inline";
import { readTable } from "./read-table";
import { TABLE_OF_CONTENTS } from "./write-markdown";

/**
 * A list, because one block can become several nodes, such as a paragraph split by a picture, or
 * none.
 */
type Reader = (schema: Schema, branch: Branch) => readonly Node[];

/**
 * The blanks belong to the match, so that cutting off its length leaves the bare text. A box
 * directly followed by a letter is none, but a box alone on its line is.
 */
const TASK_BOX = /^\[([ xX])\](?:\s+|$)/;

const readers: Record<string, Reader> = {
  paragraph_open: readParagraph,
  heading_open: readHeading,
  bullet_list_open: readBulletList,
  // markdown-it sets start only for a list that doesn't begin with 1.
  ordered_list_open: (schema, { token, branches }) =>
    make(
      schema.nodes.orderedList,
      { start: Number(token.attrGet("start") ?? 1) },
      branches.flatMap((item) => readListItem(schema, item)),
    ),
  blockquote_open: readQuote,
  fence: readCode,
  code_block: readCode,
  hr: (schema) => make(schema.nodes.horizontalRule),
  table_open: readTable,
  details_open: readDetails,
};

export function readBlocks(schema: Schema, branches: readonly Branch[]): Node[] {
  // A token type without a reader yields nothing, and its branches are dropped with it.
  return branches.flatMap((branch) => readers[branch.token.type]?.(schema, branch) ?? []);
}

/**
 * In paragraphs and headings the first branch is the inline token, which has the line as written
 * in content and its parsed parts in children.
 */
function lineOf({ branches }: Branch): Token | undefined {
  return branches[0]?.token;
}

function readParagraph(schema: Schema, branch: Branch): readonly Node[] {
  const line = lineOf(branch);
  const { paragraph, tableOfContentsNode } = schema.nodes;
  if (line?.content === TABLE_OF_CONTENTS && tableOfContentsNode) return [tableOfContentsNode.create()];
  return paragraph ? textBlocks(paragraph, null, readInline(schema, line?.children ?? [])) : [];
}

function readHeading(schema: Schema, branch: Branch): readonly Node[] {
  const type = schema.nodes.heading ?? schema.nodes.paragraph;
  // The tag h3 gives level 3.
  const attributes = { level: Number(branch.token.tag.slice(1)) };
  if (!type) return [];
  const blocks = textBlocks(type, attributes, readInline(schema, lineOf(branch)?.children ?? []));
  // A heading without text still counts, so an empty one is made when there are no blocks.
  return blocks.length > 0 ? blocks : [type.create(attributes)];
}

/** Items with a box make a task list, the others a bullet list, in the order in which they stand. */
function readBulletList(schema: Schema, { branches }: Branch): readonly Node[] {
  const lists: { readonly type: NodeType | undefined; readonly items: Node[] }[] = [];
  for (const branch of branches) {
    const task = schema.nodes.taskItem && readTaskItem(schema, branch);
    const type = task ? schema.nodes.taskList : schema.nodes.bulletList;
    // Only the last list is compared, which keeps the order: a plain item, one with a box and
    // another plain one make three lists.
    if (lists.at(-1)?.type !== type) lists.push({ type, items: [] });
    lists.at(-1)?.items.push(...(task ?? readListItem(schema, branch)));
  }
  return lists.flatMap(({ type, items }) => make(type, null, items));
}

function readListItem(schema: Schema, { branches }: Branch): readonly Node[] {
  return make(schema.nodes.listItem, null, startingWithText(schema, readBlocks(schema, branches)));
}

function readTaskItem(schema: Schema, { branches }: Branch): readonly Node[] | undefined {
  const [first, ...others] = branches;
  const line = first?.token.type === "paragraph_open" ? lineOf(first) : undefined;
  const [start, ...rest] = line?.children ?? [];
  // A box that was escaped is text: only the line as written tells.
  const box = start?.type === "text" && TASK_BOX.exec(line?.content ?? "");
  if (!start || !box || !schema.nodes.paragraph) return undefined;
  // Changes the token in place, while the line as written keeps its box. The same branch must not
  // be read twice, or the text would lose its beginning. For "[x] done" the match is 4 long and
  // "done" remains.
  start.content = start.content.slice(box[0].length);
  const text = textBlocks(schema.nodes.paragraph, null, readInline(schema, [start, ...rest]));
  const content = startingWithText(schema, [...text, ...readBlocks(schema, others)]);
  return make(schema.nodes.taskItem, { checked: box[1] !== " " }, content);
}

/**
 * Items have to begin with a paragraph, so one that opens with code or a list gets an empty
 * paragraph first.
 */
function startingWithText(schema: Schema, blocks: readonly Node[]): readonly Node[] {
  return blocks[0]?.type.name === "paragraph" ? blocks : [schema.node("paragraph"), ...blocks];
}

/** A quote holds paragraphs: what comes after the first other block follows the quote. */
function readQuote(schema: Schema, { branches }: Branch): readonly Node[] {
  const { blockquoteFigure, blockquote, quote, quoteCaption, paragraph } = schema.nodes;
  const blocks = readBlocks(schema, branches);
  if (!blockquoteFigure || !quote || !quoteCaption || !paragraph) return make(blockquote, null, blocks);
  const firstOther = blocks.findIndex(({ type }) => type !== paragraph);
  // findIndex gives -1 when all blocks are paragraphs. For a paragraph and then a list it gives 1:
  // the quote takes one block and the list follows it.
  const length = firstOther < 0 ? blocks.length : firstOther;
  const paragraphs = length > 0 ? blocks.slice(0, length) : [paragraph.create()];
  // The caption stays empty even if the last paragraph looks like a source.
  const figure = blockquoteFigure.create(null, [quote.create(null, paragraphs), quoteCaption.create()]);
  return [figure, ...blocks.slice(length)];
}

function readCode(schema: Schema, { token }: Branch): readonly Node[] {
  // Takes off just the one line feed that ends the content, so blank lines at the end of the code
  // survive.
  const text = token.content.replace(/\n$/, "");
  const info = token.info.trim();
  // Three backticks aren't enough: such a block stays ordinary code, even with the info of an
  // action item.
  const isActionItem = token.markup.startsWith("````") && info.startsWith(ACTION_ITEM_INFO);
  if (isActionItem && schema.nodes.zr_action_item) return readActionItem(schema, text);
  const language = info.split(/\s/)[0] || null;
  return make(
    schema.nodes.codeBlock ?? schema.nodes.paragraph,
    { language },
    text ? [schema.text(text)] : [],
  );
}

function readActionItem(schema: Schema, json: string): readonly Node[] {
  const item = parseActionItemJson(json);
  // A record that can't be used leaves no node, not even its text.
  if (!isActionItem(item)) return [];
  const title = item.display_title ?? item.title;
  const card = make(schema.nodes.zr_card_text, null, title ? [schema.text(title)] : []);
  // The whole record goes into the attribute, as the card shows only the title.
  return make(schema.nodes.zr_action_item, { actionItem: item, actionItemId: item.id }, card);
}

function readDetails(schema: Schema, { token, branches }: Branch): readonly Node[] {
  const { isOpen, summary } = token.meta as { isOpen: boolean; summary: string };
  const { details, detailsSummary, detailsContent, paragraph } = schema.nodes;
  const title = summary ? [schema.text(summary)] : [];
  const blocks = readBlocks(schema, branches);
  // Without toggles in the schema, the summary becomes a paragraph above the content.
  if (!details) return [...make(paragraph, null, title), ...blocks];
  return make(details, { open: isOpen }, [
    ...make(detailsSummary, null, title),
    ...make(detailsContent, null, blocks),
  ]);
}
