/*
 * Turns the inline tokens of one line into editor nodes. The tokens are walked in order with a
 * stack of open marks, and a token that neither opens nor closes anything becomes at most one
 * node, wearing the marks open at that moment. Afterwards neighbouring texts are merged, linked
 * texts that begin with an @ may become mentions, and bare addresses in the remaining text become
 * links.
 */
import { Fragment, type Mark, type Node, type Schema } from "@tiptap/pm/model";
import type { Token } from "markdown-it";
import { readAudienceAddress, readUserAddress } from "@/client/editor/schema/mentions";
import { markdownSyntax } from "./markdown-syntax";
import { readPillSelection } from "./pills";

const MARKS: Record<string, string> = {
  strong: "bold",
  b: "bold",
  em: "italic",
  i: "italic",
  s: "strike",
  del: "strike",
  u: "underline",
  mark: "highlight",
  sub: "subscript",
  sup: "superscript",
  a: "link",
};

/** Reads the content of a line. Pictures come along as the blocks they are. */
export function readInline(schema: Schema, tokens: readonly Token[]): readonly Node[] {
  const nodes: Node[] = [];
  const open: (Mark | undefined)[] = [];
  for (const token of tokens) {
    // A tag without a mark in the schema still pushes undefined, so that its closing token pops
    // its own entry and not the mark around it.
    if (token.nesting === 1) open.push(readMark(schema, token));
    else if (token.nesting === -1) open.pop();
    else {
      const node = readThing(schema, token);
      if (node) nodes.push(open.reduceRight((inner, mark) => (mark ? withMark(inner, mark) : inner), node));
    }
  }
  // Text, soft break and text arrive as three tokens. Merged first, a link label broken over two
  // lines reaches readMention as one node and gives the whole label.
  return joined(joined(nodes).map((node) => readMention(schema, node))).flatMap((node) =>
    linkAddresses(schema, node),
  );
}

/**
 * Fragment.fromArray merges adjacent text nodes that have the same marks.
 */
function joined(nodes: Node[]): readonly Node[] {
  return Fragment.fromArray(nodes).content;
}

function withMark(node: Node, mark: Mark): Node {
  // Block pictures can't wear inline marks, so a picture inside a link or bold text comes out
  // without them.
  return node.isInline ? node.mark(mark.addToSet(node.marks)) : node;
}

function readMark(schema: Schema, token: Token): Mark | undefined {
  const type = schema.marks[MARKS[token.tag] ?? ""];
  if (type?.name === "link") {
    return type.create({ href: token.attrGet("href"), title: token.attrGet("title") });
  }
  return type?.create(type.name === "highlight" ? { color: token.meta?.["data-color"] ?? null } : null);
}

function readThing(schema: Schema, token: Token): Node | undefined {
  const { hardBreak, image, zr_resource_pill: pill } = schema.nodes;
  // ProseMirror throws on empty text nodes, so empty content gives no node at all.
  const text = (content: string) => (content ? schema.text(content) : undefined);
  switch (token.type) {
    case "softbreak":
      return text(" ");
    case "hardbreak":
      return hardBreak?.create() ?? text(" ");
    case "code_inline": {
      const code = schema.marks.code?.create();
      return token.content ? schema.text(token.content, code && [code]) : undefined;
    }
    case "image": {
      const alt = token.content || null;
      const title = token.attrGet("title");
      return image?.create({ src: token.attrGet("src"), alt, title }) ?? text(token.content);
    }
    case "tag": {
      if (token.tag === "br") return hardBreak?.create() ?? text(" ");
      // Any other tag counts only if it has a usable src; without one it leaves nothing in the
      // line.
      return readSizedImage(schema, token.meta ?? {});
    }
    case "pill": {
      const { resourceType, keys } = token.meta as { resourceType: string; keys?: string };
      return pill?.create({ resourceType, selectedOptions: readPillSelection(keys) }) ?? text(token.content);
    }
    default:
      return text(token.content);
  }
}

function readSizedImage(schema: Schema, attributes: Record<string, unknown>): Node | undefined {
  const { src, alt, title } = attributes as Record<string, string>;
  if (!src || !markdownSyntax.validateLink(src)) return undefined;
  // Leading digits count: "320px" gives 320. A missing width turns into "undefined", parses to NaN
  // and ends as null, as 0 does.
  const size = (text: unknown) => Number.parseInt(String(text), 10) || null;
  return schema.nodes.image?.create({
    src,
    alt: alt ?? null,
    title: title ?? null,
    width: size(attributes.width),
    height: size(attributes.height),
  });
}

/** A link such as [@Ana](/users/user_ana) names a person, a group or everybody. */
function readMention(schema: Schema, node: Node): Node {
  const link = node.marks.find(({ type }) => type.name === "link");
  if (!link || !node.text?.startsWith("@")) return node;
  const label = node.text.slice(1);
  const user = readUserAddress(link.attrs.href ?? "");
  const audience = readAudienceAddress(link.attrs.href ?? "");
  const { zr_user_mention: userMention, zr_audience_mention: audienceMention } = schema.nodes;
  // The mention holds the target itself, so only the link goes; bold or italic around it stays.
  const marks = link.removeFromSet(node.marks);
  if (user && userMention) return userMention.create({ ...user, label }, null, marks);
  if (audience && audienceMention) return audienceMention.create({ ...audience, label }, null, marks);
  return node;
}

/** Web addresses that stand in the text become links, as they do when somebody types them. */
function linkAddresses(schema: Schema, node: Node): Node[] {
  const { link } = schema.marks;
  // Text that already has a link keeps it, and code stays literal.
  const isOpenText =
    node.isText && !node.marks.some(({ type }) => type.name === "link" || type.name === "code");
  const matches = link && isOpenText && markdownSyntax.linkify.match(node.text ?? "");
  if (!matches) return [node];
  const nodes: Node[] = [];
  let end = 0;
  for (const { index, lastIndex, url } of matches) {
    // Cuts keep the marks of the node. For ten characters with a match from 4 to 8, the pieces are
    // 0–4, 4–8 with the link, and 8–10 from the cut after the loop.
    if (index > end) nodes.push(node.cut(end, index));
    const address = node.cut(index, lastIndex);
    nodes.push(address.mark(link.create({ href: url }).addToSet(address.marks)));
    end = lastIndex;
  }
  if (end < node.nodeSize) nodes.push(node.cut(end));
  return nodes;
}
