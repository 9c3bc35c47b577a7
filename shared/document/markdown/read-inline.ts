/*
 * Turns the inline tokens of one line into ProseMirror nodes. An opening token puts its mark on a
 * stack, together with the place where its content begins; the closing token takes out the nodes
 * from there on, marks them and puts them back, so nested marks are applied from the inside out.
 * Other tokens become text, breaks, pictures or pills. Links may turn into mentions when they
 * close, and bare addresses become links once the whole line is read.
 */
import { Fragment, type Mark, type Node, type Schema } from "@tiptap/pm/model";
import type { Token } from "markdown-it";
import { readAudienceAddress, readUserAddress } from "@/shared/document/schema/mentions";
import { make } from "./build-nodes";
import { markdownSyntax } from "./markdown-syntax";
import { readPillSelection } from "./pills";

/**
 * Keyed by tag name, so markdown signs and HTML tags end in the same mark.
 */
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

/** Colours end up in styles: what could bring in more than a colour is left out. */
const COLOR = /^[#\w\s(),.%/-]+$/;

/** Reads the content of a line. Pictures come along as the blocks they are. */
export function readInline(schema: Schema, tokens: readonly Token[]): Node[] {
  const nodes: Node[] = [];
  // A tag without a mark is pushed too, or the next closing token would take the wrong entry.
  const open: { readonly mark: Mark | undefined; readonly start: number }[] = [];
  for (const token of tokens) {
    if (token.nesting === 1) open.push({ mark: readMark(schema, token), start: nodes.length });
    else if (token.nesting === -1) {
      // In a text "a" followed by a bold "b", the mark opens when one node is there, so splice(1)
      // takes only "b". A closing token without an opening one takes all nodes and puts them back
      // unchanged.
      const { mark, start = 0 } = open.pop() ?? {};
      const inside = nodes.splice(start).map((node) => (mark ? withMark(node, mark) : node));
      nodes.push(...(mark?.type.name === "link" ? readMention(schema, mark, inside) : inside));
    } else nodes.push(...readThing(schema, token));
  }
  // Joining comes first, as an address may be spread over several text tokens and would be found
  // only in part.
  return joined(nodes).flatMap((node) => linkAddresses(schema, node));
}

function joined(nodes: Node[]): readonly Node[] {
  // Fragment.fromArray merges neighbouring texts that have the same marks.
  return Fragment.fromArray(nodes).content;
}

function withMark(node: Node, mark: Mark): Node {
  // Pictures that are blocks can't carry marks and pass through as they are.
  return node.isInline ? node.mark(mark.addToSet(node.marks)) : node;
}

function readMark(schema: Schema, token: Token): Mark | undefined {
  const type = schema.marks[MARKS[token.tag] ?? ""];
  if (type?.name === "link") {
    return type.create({ href: token.attrGet("href"), title: token.attrGet("title") });
  }
  const color = String(token.meta?.["data-color"] ?? "");
  // "#ffee00" passes, while a value with a semicolon or colon doesn't. The highlight then remains
  // without a colour.
  return type?.create(type.name === "highlight" ? { color: COLOR.test(color) ? color : null } : null);
}

function readThing(schema: Schema, token: Token): readonly Node[] {
  const { hardBreak, image, zr_resource_pill: pill } = schema.nodes;
  // ProseMirror throws on an empty text node, so empty content gives no node.
  const text = (content: string) => (content ? [schema.text(content)] : []);
  switch (token.type) {
    case "softbreak":
      // A line wrapped in the source reads as one line, its parts separated by a blank.
      return text(" ");
    case "hardbreak":
      return hardBreak ? [hardBreak.create()] : text(" ");
    case "code_inline": {
      const code = schema.marks.code?.create();
      // Only code is set here; marks around it are added when their closing tokens arrive.
      return text(token.content).map((node) => (code ? node.mark([code]) : node));
    }
    case "image": {
      const attributes = {
        src: token.attrGet("src"),
        alt: token.content || null,
        title: token.attrGet("title"),
      };
      // Where the schema has no pictures, the alternative text takes their place.
      return image ? [image.create(attributes)] : text(token.content);
    }
    case "tag":
      if (token.tag === "img") return readSizedImage(schema, token.meta ?? {});
      // Any tag token other than img counts as a line break.
      return hardBreak ? [hardBreak.create()] : text(" ");
    case "pill": {
      const { resourceType, keys } = token.meta as { resourceType: string; keys?: string };
      const attributes = { resourceType, selectedOptions: readPillSelection(keys) };
      return pill ? [pill.create(attributes)] : text(token.content);
    }
    default:
      return text(token.content);
  }
}

function readSizedImage(schema: Schema, attributes: Record<string, unknown>): readonly Node[] {
  const { src, alt, title } = attributes as Record<string, string>;
  // The address comes from an HTML attribute, so it is checked here. Without a valid one the
  // picture is left out.
  if (!src || !markdownSyntax.validateLink(src)) return [];
  // "200px" gives 200; "auto" and 0 both give null, which means no size.
  const size = (text: unknown) => Number.parseInt(String(text), 10) || null;
  const sizes = { width: size(attributes.width), height: size(attributes.height) };
  return make(schema.nodes.image, { src, alt: alt ?? null, title: title ?? null, ...sizes });
}

/** A link such as [@Ana](/users/user_ana) names a person, a group or everybody. */
function readMention(schema: Schema, link: Mark, content: Node[]): Node[] {
  const [text] = content;
  // The label must be a single text. A link with a name partly in bold has several nodes and stays
  // a link.
  if (content.length !== 1 || !text?.text?.startsWith("@")) return content;
  const label = text.text.slice(1);
  // The closing token has already put the link on the text. A mention does without it but keeps
  // other marks, such as bold.
  const marks = link.removeFromSet(text.marks);
  const user = readUserAddress(link.attrs.href);
  const audience = readAudienceAddress(link.attrs.href);
  const { zr_user_mention: userMention, zr_audience_mention: audienceMention } = schema.nodes;
  if (user && userMention) return [userMention.create({ ...user, label }, null, marks)];
  if (audience && audienceMention) return [audienceMention.create({ ...audience, label }, null, marks)];
  return content;
}

/** Web addresses that stand in the text become links, as they do when somebody types them. */
function linkAddresses(schema: Schema, node: Node): Node[] {
  const { link } = schema.marks;
  const isOpenText =
    node.isText && !node.marks.some(({ type }) => type.name === "link" || type.name === "code");
  // Text in links or code is left alone, and match gives null when it finds no address.
  const matches = link && isOpenText && markdownSyntax.linkify.match(node.text ?? "");
  if (!matches) return [node];
  const nodes: Node[] = [];
  let end = 0;
  for (const { index, lastIndex, url } of matches) {
    // With "see " before an address, the match starts at 4 and cut(0, 4) keeps those four
    // characters. Cutting keeps the marks of the text.
    if (index > end) nodes.push(node.cut(end, index));
    const address = node.cut(index, lastIndex);
    // The url can be fuller than the text, for instance with a protocol added; the text stays as
    // typed.
    nodes.push(address.mark(link.create({ href: url }).addToSet(address.marks)));
    end = lastIndex;
  }
  // The size of a text node is its length, so this keeps what follows the last address and makes
  // no empty node.
  if (end < node.nodeSize) nodes.push(node.cut(end));
  return nodes;
}
