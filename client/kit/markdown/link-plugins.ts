import { detectLinks, isInsideDetectedLink } from "@/client/core/links/link-detector";

/** What these plugins know of a markdown tree. */
interface TextTree {
  type: string;
  value?: string;
  url?: string;
  children?: TextTree[];
}

interface Replacement {
  readonly start: number;
  readonly end: number;
  readonly node: TextTree;
}

const CANVAS_ID = /\bmemo_[a-z0-9]{26}\b/g;
const LINE_BREAK = /\r\n|\r|\n/g;

/** Links the canvas ids that stand in a text. */
export function remarkMemoLinks() {
  return (tree: TextTree) =>
    replaceInTexts(tree, (text) =>
      Array.from(text.matchAll(CANVAS_ID), ({ 0: id, index: start }) => ({
        start,
        end: start + id.length,
        node: link(`/m/${id}`, id),
      })).filter(({ start, end }) => !isInsideDetectedLink(text, start, end)),
    );
}

/** Links the web and mail addresses that stand in a text. */
export function remarkLinkify() {
  return (tree: TextTree) =>
    replaceInTexts(tree, (text) =>
      detectLinks(text).map((match) => ({
        start: match.index,
        end: match.lastIndex,
        node: link(match.url, match.text),
      })),
    );
}

/** Keeps the lines of a text as they were written, where markdown would join them. */
export function remarkLineBreaks() {
  return (tree: TextTree) =>
    replaceInTexts(tree, (text) =>
      Array.from(text.matchAll(LINE_BREAK), ({ 0: lineBreak, index: start }) => ({
        start,
        end: start + lineBreak.length,
        node: { type: "break" },
      })),
    );
}

function link(url: string, text: string): TextTree {
  return { type: "link", url, children: [{ type: "text", value: text }] };
}

/** Code isn't text, and what stands in a link is left alone at any depth: links can't lie inside each other. */
function replaceInTexts(node: TextTree, find: (text: string) => readonly Replacement[]): void {
  if (!node.children || node.type === "link" || node.type === "linkReference") return;
  node.children = node.children.flatMap((child) => {
    if (child.type === "text" && child.value) return splitText(child, child.value, find(child.value));
    replaceInTexts(child, find);
    return child;
  });
}

function splitText(node: TextTree, text: string, replacements: readonly Replacement[]): TextTree[] {
  if (replacements.length === 0) return [node];
  const pieces: TextTree[] = [];
  let cursor = 0;
  for (const { start, end, node: replacement } of replacements) {
    if (start > cursor) pieces.push({ type: "text", value: text.slice(cursor, start) });
    pieces.push(replacement);
    cursor = end;
  }
  if (cursor < text.length) pieces.push({ type: "text", value: text.slice(cursor) });
  return pieces;
}
