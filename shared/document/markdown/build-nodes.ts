import type { Attrs, Node, NodeType } from "@tiptap/pm/model";
import type { Token } from "markdown-it";

/** A token with what stands between it and its closing one. */
export interface Branch {
  readonly token: Token;
  readonly branches: Branch[];
}

/** Makes a node, or hands on its content where the schema has no such node or no place for the content. */
export function make(
  type: NodeType | undefined,
  attributes?: Attrs | null,
  content: readonly Node[] = [],
): readonly Node[] {
  const node = type?.createAndFill(attributes, content);
  return node ? [node] : content;
}

/** Pictures are blocks: they part the text around them. */
export function textBlocks(type: NodeType, attributes: Attrs | null, line: readonly Node[]): Node[] {
  const blocks: Node[] = [];
  let text: Node[] = [];
  const endBlock = () => {
    if (text.some((node) => !node.isText || node.text?.trim())) blocks.push(type.create(attributes, text));
    text = [];
  };
  for (const node of line) {
    if (!node.isInline) {
      endBlock();
      blocks.push(node);
    } else if (text.length > 0 || blocks.length === 0) text.push(node);
    else text.push(...withoutLeadingSpace(node));
  }
  endBlock();
  return blocks;
}

function withoutLeadingSpace(node: Node): readonly Node[] {
  const start = node.text?.search(/\S/) ?? 0;
  return start < 0 ? [] : [start > 0 ? node.cut(start) : node];
}
