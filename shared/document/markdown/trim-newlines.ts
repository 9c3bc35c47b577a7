import type { Node } from "@tiptap/pm/model";

/** Ends a document's text without line feeds, but for the one that closes a final table or a quote's caption. */
export function trimTrailingNewlines(markdown: string, node: Node): string {
  const kept = keepsNewline(decidingNode(node)) ? "\n" : "";
  return markdown.endsWith("\n") ? withoutLastNewlines(markdown) + kept : markdown;
}

export function withoutLastNewlines(text: string): string {
  let { length } = text;
  while (text[length - 1] === "\n") length--;
  return text.slice(0, length);
}

function decidingNode(node: Node): Node {
  if (node.type.name === "table" || node.type.name === "blockquoteFigure") return node;
  for (let index = node.childCount - 1; index >= 0; index--) {
    const child = node.child(index);
    if (child.type.name !== "paragraph" || child.content.size > 0) return child;
  }
  return node;
}

function keepsNewline(node: Node): boolean {
  if (node.type.name === "table") return true;
  return node.type.name === "blockquoteFigure" && (node.maybeChild(1)?.content.size ?? 0) > 0;
}
