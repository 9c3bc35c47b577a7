/*
 * Replaces the mention tokens in a parsed markdown tree with nodes of their own. `remarkMentions`
 * returns the transformer; for each node it is handed, the text is cut into plain strings and
 * tokens, and `pieceNode` turns these into the siblings that take the node's place.
 */
import { type MarkdownNode, mentionNodeText, walkMentionNodes } from "@/client/core/mentions/mention-nodes";
import { type MentionToken, parseMentionTokens } from "@/shared/mentions/mention-tokens";

interface MentionNode extends MarkdownNode {
  readonly data: { readonly hName: string; readonly hProperties: Readonly<Record<string, string>> };
}

/** Turns the mentions of a markdown text into `mention` elements, which the view that draws the text gives a look. */
export function remarkMentions() {
  return (tree: MarkdownNode) => {
    walkMentionNodes(tree, (node, index, parent) => {
      const pieces = parseMentionTokens(mentionNodeText(node));
      // Without a token the node is left untouched.
      if (pieces.every((piece) => typeof piece === "string")) return undefined;
      parent.children.splice(index, 1, ...pieces.map(pieceNode));
      // The index just behind the inserted pieces: a node at 2 that became three pieces gives 5.
      return index + pieces.length;
    });
  };
}

/**
 * `hName` and `hProperties` are what remark's conversion to HTML reads to choose the element and
 * its attributes.
 */
function pieceNode(piece: string | MentionToken): MarkdownNode | MentionNode {
  if (typeof piece === "string") return { type: "text", value: piece };
  return {
    type: "mention",
    data: {
      hName: "mention",
      hProperties: {
        "data-mention-kind": piece.kind,
        "data-mention-target": piece.target,
        "data-mention-label": piece.fallbackLabel,
        "data-mention-token": piece.token,
      },
    },
    children: [{ type: "text", value: piece.fallbackLabel }],
  };
}
