import type { Node } from "@tiptap/pm/model";
import { serializeActionItem } from "@/shared/action-items/action-item-markdown";
import { escapeHtml, escapeLineStart, onOneLine } from "./escape-text";
import { writeFrontmatter } from "./frontmatter-yaml";
import { writeImage } from "./images";
import { rememberTexts } from "./remember";
import { writeInline } from "./write-inline";
import { writeTable } from "./write-table";

/**
 * Lists that follow each other take turns with their signs: with the same ones they would be read as one list.
 */
type ListSigns = 0 | 1;

const BULLETS = ["-", "*"] as const;
const NUMBER_ENDS = [".", ")"] as const;

export const TABLE_OF_CONTENTS = '<div data-type="table-of-content"></div>';

const RULE = "---";

/** Stands between two blocks. */
export const BLANK_LINE = "\n\n";

type Writer = (node: Node, signs: ListSigns) => string;

const writers: Record<string, Writer> = {
  paragraph: (node) => writeLines(node),
  heading: (node) => `${"#".repeat(node.attrs.level)} ${headingText(node)}`.trimEnd(),
  bulletList: (node, signs) => writeList(node, () => BULLETS[signs]),
  taskList: (node, signs) => writeList(node, () => BULLETS[signs]),
  orderedList: (node, signs) =>
    writeList(node, (index) => `${(node.attrs.start ?? 1) + index}${NUMBER_ENDS[signs]}`),
  codeBlock: writeCodeBlock,
  horizontalRule: () => RULE,
  blockquote: (node) => quoted(writeBlocks(node.children)),
  blockquoteFigure: writeFigureQuote,
  details: writeDetails,
  table: writeTable,
  image: writeImage,
  frontmatter: writeFrontmatter,
  tableOfContentsNode: () => TABLE_OF_CONTENTS,
  zr_action_item: (node) => serializeActionItem(node.attrs.actionItem),
  actionItemBlock: writeDeprecatedActionItem,
};

/** Writes a document, or one block on its own, as markdown. */
export function writeMarkdown(node: Node): string {
  return node.type === node.type.schema.topNodeType ? writeContent(node) : writeBlock(node, 0);
}

/** Writes what stands in a node as a text of its own. */
export function writeContent(node: Node): string {
  // A picture that isn't there yet is no empty line either.
  const isWritten = (_: string, index: number) => node.child(index).type.name !== "imageUploadPlaceholder";
  return writeEachBlock(node).filter(isWritten).join(BLANK_LINE);
}

/** The blocks of a document, each as markdown. Those without text are blank lines more between the others. */
export function writeEachBlock(document: Node): string[] {
  const texts = inOrder(document.children).map(({ text }) => text);
  // Three dashes at the head of a text would open a frontmatter.
  return document.firstChild?.type.name === "horizontalRule" ? texts.with(0, "***") : texts;
}

const rememberedBlocks = [
  rememberTexts((node) => writeAnew(node, 0)),
  rememberTexts((node) => writeAnew(node, 1)),
] as const;

function writeBlock(node: Node, signs: ListSigns): string {
  return rememberedBlocks[signs](node);
}

function writeAnew(node: Node, signs: ListSigns): string {
  const writer = writers[node.type.name];
  if (writer) return writer(node, signs);
  return node.isTextblock ? writeLines(node) : writeBlocks(node.children);
}

/** The markdown of blocks inside another one. Paragraphs without text are left out there. */
function writeBlocks(blocks: readonly Node[], place: "item" | "other" = "other"): string {
  let written = "";
  let previous: Node | undefined;
  for (const { node, text } of inOrder(blocks)) {
    if (!text) continue;
    if (previous) written += place === "item" && isTight(previous, node) ? "\n" : BLANK_LINE;
    written += text;
    previous = node;
  }
  return written;
}

function inOrder(blocks: readonly Node[]): { readonly node: Node; readonly text: string }[] {
  let previous: { readonly node: Node; readonly signs: ListSigns } | undefined;
  return blocks.map((node) => {
    const isNextList = previous && listFamily(node) && listFamily(node) === listFamily(previous.node);
    const signs = isNextList && previous?.signs === 0 ? 1 : 0;
    const text = writeBlock(node, signs);
    if (text) previous = { node, signs };
    return { node, text };
  });
}

function listFamily(node: Node): "bullet" | "number" | undefined {
  if (node.type.name === "orderedList") return "number";
  return node.type.name === "bulletList" || node.type.name === "taskList" ? "bullet" : undefined;
}

/** Whether a list may follow its item's text without a blank line between them, and still be read as a list. */
function isTight(previous: Node, node: Node): boolean {
  if (previous.type.name !== "paragraph" || !listFamily(node)) return false;
  const isItem = node.firstChild?.firstChild?.textContent.trim() !== "";
  return isItem && (node.attrs.start ?? 1) === 1;
}

function writeLines(node: Node): string {
  const text = writeInline(node).trimEnd();
  return text
    .split("\n")
    .map((line, index) => escapeLineStart(line, index === 0))
    .join("\n");
}

/** A run of number signs at the end of a heading would belong to its mark. */
function headingText(node: Node): string {
  return writeInline(node, true)
    .trim()
    .replace(/(^|\s)(#+)$/, "$1\\$2");
}

function writeList(list: Node, sign: (index: number) => string): string {
  return list.children
    .map((item, index) => {
      const mark = `${sign(index)} `;
      return (mark + writeItem(item).replace(/\n(?=[^\n])/g, `\n${" ".repeat(mark.length)}`)).trimEnd();
    })
    .join("\n");
}

const writeItem = rememberTexts((item) => {
  const text = writeBlocks(item.children, "item");
  if (item.type.name !== "taskItem") return text.replace(/^---(?=\n|$)/, "___");
  const box = item.attrs.checked ? "[x]" : "[ ]";
  return item.firstChild?.textContent.trim() ? `${box} ${text}` : `${box}\n\n${text}`.trimEnd();
});

function writeCodeBlock(node: Node): string {
  const code = node.textContent;
  const runs = (code.match(/`{3,}/g) ?? []).map((run) => run.length + 1);
  const fence = "`".repeat(Math.max(3, ...runs));
  const language = String(node.attrs.language ?? "").replace(/[\s`]/g, "");
  return code ? `${fence}${language}\n${code}\n${fence}` : `${fence}${language}\n${fence}`;
}

function writeFigureQuote(figure: Node): string {
  const [quote, caption] = figure.children;
  const paragraphs = (quote?.children ?? []).map((paragraph) => quoted(writeLines(paragraph)));
  const source = caption?.textContent ? [`> — ${writeInline(caption, true)}`] : [];
  return [...paragraphs, ...source].join("\n>\n");
}

function quoted(text: string): string {
  return text.replace(/^.*$/gm, (line) => (line ? `> ${line}` : ">"));
}

function writeDetails(node: Node): string {
  const [summary, content] = node.children;
  const title = onOneLine(escapeHtml(summary?.textContent ?? "")).replaceAll("\\", "&#92;");
  const head = `<details${node.attrs.open ? " open" : ""}>\n<summary>${title}</summary>`;
  return [head, writeBlocks(content?.children ?? []), "</details>"].filter(Boolean).join("\n\n");
}

function writeDeprecatedActionItem({ attrs }: Node): string {
  try {
    return attrs.issue ? serializeActionItem(attrs.issue) : "";
  } catch (cause) {
    throw new Error("Error serializing actionItemBlock", { cause });
  }
}
