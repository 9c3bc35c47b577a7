import type { Node, NodeType, Schema } from "@tiptap/pm/model";
import type { Token } from "markdown-it";
import { ACTION_ITEM_INFO } from "@/shared/action-items/action-item-markdown";
import type { Branch } from "./build-nodes";
import { brokenFrontmatter, frontmatterFromYaml } from "./frontmatter-yaml";
import { markdownSyntax } from "./markdown-syntax";
import { frontmatterLength, normalizeMarkdown } from "./normalize-markdown";
import { readBlocks } from "./read-blocks";

/** Reads markdown into a document of the schema. What the schema has no place for becomes plain text. */
export function readMarkdown(schema: Schema, markdown: string): Node {
  const lines = markdown.replace(/\r\n?/g, "\n").split("\n");
  const end = frontmatterLength(lines);
  const yaml = lines.slice(1, end - 1).join("\n");
  const frontmatter = end > 0 && (frontmatterFromYaml(schema, yaml) ?? brokenFrontmatter(schema, yaml));
  const blocks = readBody(schema, frontmatter ? lines.slice(end) : lines);
  return fittingDocument(schema.topNodeType, frontmatter ? [frontmatter, ...blocks] : blocks);
}

/**
 * Reads markdown into blocks, for a text that stands inside a card. It has at least a paragraph, and no cards of its
 * own: people would take them for proposed changes.
 */
export function readMarkdownBlocks(schema: Schema, markdown: string): readonly Node[] {
  const lines = normalizeMarkdown(markdown.replace(/\r\n?/g, "\n")).split("\n");
  const tokens = markdownSyntax.parse(lines.join("\n"), {});
  for (const token of tokens) if (token.info.startsWith(ACTION_ITEM_INFO)) token.info = "json";
  const blocks = readTokens(schema, lines, tokens);
  return blocks.length > 0 ? blocks : [schema.node("paragraph")];
}

function readBody(schema: Schema, lines: readonly string[]): Node[] {
  return readTokens(schema, lines, markdownSyntax.parse(lines.join("\n"), {}));
}

function readTokens(schema: Schema, lines: readonly string[], tokens: readonly Token[]): Node[] {
  const branches = grow(tokens);
  return branches.flatMap((branch, index) => {
    const blankLines = index === 0 ? 0 : blankLinesAbove(lines, branch.token.map?.[0] ?? 0);
    // A paragraph without text is written as two blank lines more.
    const emptyParagraphs = Array.from({ length: Math.floor((blankLines - 1) / 2) }, () =>
      schema.node("paragraph"),
    );
    return [...emptyParagraphs, ...readBlocks(schema, [branch])];
  });
}

function blankLinesAbove(lines: readonly string[], line: number): number {
  let count = 0;
  while (count < line && lines[line - 1 - count]?.trim() === "") count++;
  return count;
}

/** Turns the flat list of tokens into a tree, in which each holds its content. */
function grow(tokens: readonly Token[]): Branch[] {
  const root: Branch[] = [];
  const open = [root];
  for (const token of tokens) {
    if (token.nesting === -1) {
      open.pop();
      continue;
    }
    const branch: Branch = { token, branches: [] };
    open.at(-1)?.push(branch);
    if (token.nesting === 1) open.push(branch.branches);
  }
  return root;
}

/** Some documents take only nodes of their own at the top: the others are left out. */
function fittingDocument(type: NodeType, blocks: readonly Node[]): Node {
  let match = type.contentMatch;
  const fitting = blocks.filter((block) => {
    const next = match.matchType(block.type);
    match = next ?? match;
    return next !== null;
  });
  return type.createAndFill(null, fitting) ?? type.create(null, fitting);
}
