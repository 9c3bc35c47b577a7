import type { Token } from "markdown-it";
import { markdownSyntax } from "@/client/editor/markdown/markdown-syntax";

/** A paragraph, a heading, an item of a list: what is compared as a whole. */
export interface MarkdownBlock {
  readonly source: string;
  /** It says where links lead, or holds a footnote: other blocks refer to it. */
  readonly hasDefinition: boolean;
  readonly linkDefinitions: readonly string[];
  /** Of an ordered list. */
  readonly listItem?: ListItem | undefined;
}

interface ListItem {
  readonly number: number;
  readonly isFirst: boolean;
}

const DEFINITION = /^ {0,3}\[/;
const FOOTNOTE = /^ {0,3}\[\^[^\]]+\]:/;

/** Cuts a text into its blocks, each item of a list for itself. */
export function splitMarkdownBlocks(markdown: string | null | undefined): MarkdownBlock[] {
  if (!markdown) return [];
  const text = markdown.replace(/\r\n?/g, "\n");
  const lines = text.split("\n");
  const blocks: MarkdownBlock[] = [];
  let nextLine = 0;
  for (const { token, listItem } of blockTokens(parseBlocks(text))) {
    const [start, end] = token.map ?? [nextLine, nextLine];
    blocks.push(...definitionBlocks(lines.slice(nextLine, start)));
    const source = lines.slice(start, end).join("\n").trimEnd();
    blocks.push({ source, hasDefinition: FOOTNOTE.test(source), linkDefinitions: [], listItem });
    nextLine = end;
  }
  return [...blocks, ...definitionBlocks(lines.slice(nextLine))];
}

/** The parser keeps the addresses of links to itself: they are in the lines that it gives no block. */
function definitionBlocks(lines: readonly string[]): MarkdownBlock[] {
  const definitions: string[] = [];
  for (const line of lines) {
    if (DEFINITION.test(line)) definitions.push(line);
    // A title may stand on a line of its own.
    else if (line.trim()) definitions.push(`${definitions.pop() ?? ""}\n${line}`);
  }
  return definitions.map((source) => ({ source, hasDefinition: true, linkDefinitions: [source] }));
}

/** What stands inside the lines isn't looked at: that would take most of the time. */
function parseBlocks(text: string): Token[] {
  const tokens: Token[] = [];
  markdownSyntax.block.parse(text, markdownSyntax, {}, tokens);
  return tokens;
}

interface BlockToken {
  readonly token: Token;
  readonly listItem?: ListItem | undefined;
}

function blockTokens(tokens: readonly Token[]): BlockToken[] {
  let firstNumber: number | undefined;
  let itemCount = 0;
  return tokens.flatMap((token): BlockToken[] => {
    if (token.nesting < 0) return [];
    if (token.level === 0 && token.type.endsWith("_list_open")) {
      firstNumber = token.type === "ordered_list_open" ? Number(token.attrGet("start") ?? 1) : undefined;
      itemCount = 0;
      return [];
    }
    if (token.level === 1 && token.type === "list_item_open") {
      const index = itemCount++;
      if (firstNumber === undefined) return [{ token }];
      return [{ token, listItem: { number: firstNumber + index, isFirst: index === 0 } }];
    }
    return token.level === 0 ? [{ token }] : [];
  });
}
