import type { Token } from "markdown-it";
import { markdownSyntax } from "@/shared/document/markdown/markdown-syntax";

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

const FOOTNOTE = /^ {0,3}\[\^[^\]]+\]:/m;

/** Cuts a text into its blocks, each item of a list for itself. */
export function splitMarkdownBlocks(markdown: string | null | undefined): MarkdownBlock[] {
  if (!markdown) return [];
  const text = markdown.replace(/\r\n?/g, "\n");
  const lines = text.split("\n");
  const sourceOf = ({ map }: Token) =>
    map
      ? lines
          .slice(...map)
          .join("\n")
          .trimEnd()
      : "";
  // What stands inside the lines isn't looked at: that would take most of the time.
  const tokens: Token[] = [];
  markdownSyntax.block.parse(text, markdownSyntax, {}, tokens);
  return blockTokens(tokens).map(({ token, definitions, listItem }) => {
    const source = sourceOf(token);
    const linkDefinitions = definitions.map((definition) => sourceOf(definition).trim());
    return {
      source,
      hasDefinition: definitions.length > 0 || FOOTNOTE.test(source),
      linkDefinitions,
      listItem,
    };
  });
}

interface BlockToken {
  readonly token: Token;
  /** Inside it, or itself. */
  readonly definitions: Token[];
  readonly listItem?: ListItem | undefined;
}

function blockTokens(tokens: readonly Token[]): BlockToken[] {
  const blocks: BlockToken[] = [];
  let firstNumber: number | undefined;
  let itemCount = 0;
  for (const token of tokens) {
    const { type, level, nesting } = token;
    if (level === 0 && nesting > 0 && type.endsWith("_list_open")) {
      firstNumber = type === "ordered_list_open" ? Number(token.attrGet("start") ?? 1) : undefined;
      itemCount = 0;
    } else if (level === 1 && type === "list_item_open") {
      const index = itemCount++;
      const listItem =
        firstNumber === undefined ? undefined : { number: firstNumber + index, isFirst: index === 0 };
      blocks.push({ token, definitions: [], listItem });
    } else if (level === 0 && nesting >= 0) {
      blocks.push({ token, definitions: [] });
    }
    if (type === "reference_definition") blocks.at(-1)?.definitions.push(token);
  }
  return blocks;
}
