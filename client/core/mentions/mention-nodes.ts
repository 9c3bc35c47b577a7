/** What of a markdown tree matters to mentions. */
export interface MarkdownNode {
  readonly type: string;
  readonly value?: string;
  readonly url?: string;
  readonly children?: MarkdownNode[];
}

export interface MarkdownParent extends MarkdownNode {
  readonly children: MarkdownNode[];
}

/** May change the parent's children in place; it then answers the index at which the walk goes on. */
export type MentionVisitor = (
  node: MarkdownNode,
  index: number,
  parent: MarkdownParent,
) => number | undefined;

const MENTION_PREFIX = /^(user|agent|audience|group):/;

/** Hands every text and every mention that markdown took for a link to the visitor, in order. */
export function walkMentionNodes(node: MarkdownNode, visitor: MentionVisitor): void {
  if (!isParent(node)) return;
  let index = 0;
  while (index < node.children.length) {
    const child = node.children[index] as MarkdownNode;
    let next: number | undefined;
    if (child.type === "text" || isMentionLink(child)) next = visitor(child, index, node);
    else walkMentionNodes(child, visitor);
    index = next ?? index + 1;
  }
}

/** Markdown takes a mention in angle brackets for a link to itself. */
export function isMentionLink(node: MarkdownNode): boolean {
  return (
    node.type === "link" && MENTION_PREFIX.test(node.url ?? "") && MENTION_PREFIX.test(mentionLinkText(node))
  );
}

/** The node as it was written. */
export function mentionNodeText(node: MarkdownNode): string {
  return isMentionLink(node) ? `<${mentionLinkText(node)}>` : (node.value ?? "");
}

export function mentionLinkText(node: MarkdownNode): string {
  return (node.children ?? []).map((child) => (child.type === "text" ? (child.value ?? "") : "")).join("");
}

function isParent(node: MarkdownNode): node is MarkdownParent {
  return node.children !== undefined;
}
