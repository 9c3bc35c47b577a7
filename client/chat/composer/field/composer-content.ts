import { splitResourceLinks } from "@/client/core/links/resource-links";
import { env } from "@/shared/env/page-env";
import { parseMentionTokens } from "@/shared/mentions/mention-tokens";
import { insertNodesAtSelection, placeCaretAtEnd, selectedRange } from "./caret";
import { chipText, createMentionChip, createResourceChip } from "./chips";

const BLOCK_ELEMENTS = new Set(["DIV", "P"]);

/** The text of what is being written, with every chip as the text it stands for. */
export function serializeComposerContent(editor: Node): string {
  // Browsers keep a line break at the end without which the caret couldn't stand on an empty last line.
  return textOf(editor).replace(/\n$/, "");
}

function textOf(parent: Node): string {
  let text = "";
  for (const node of parent.childNodes) {
    if (node instanceof Text) text += node.data;
    else if (node instanceof HTMLElement) text += elementText(node, text !== "");
  }
  return text;
}

function elementText(element: HTMLElement, hasTextBefore: boolean): string {
  const chip = chipText(element);
  if (chip !== null) return chip;
  if (element.tagName === "BR") return "\n";
  if (!BLOCK_ELEMENTS.has(element.tagName)) return textOf(element);
  return `${hasTextBefore ? "\n" : ""}${serializeComposerContent(element)}`;
}

/** Shows a text for editing, in place of all that was there. */
export function renderComposerContent(editor: HTMLElement, value: string): void {
  const nodes = composerNodes(value);
  if (value.endsWith("\n")) nodes.push(document.createTextNode("\n"));
  editor.replaceChildren(...nodes);
}

/** A text in pieces: mentions and links to pages of the client as chips, the rest as it is. */
export function composerNodes(text: string): Node[] {
  return parseMentionTokens(text).flatMap((piece): Node[] => {
    if (typeof piece !== "string") return [createMentionChip(piece.token)];
    return splitResourceLinks(piece, env.KORVEL_WEB_BASE_URL).map((part) => {
      if (typeof part === "string") return document.createTextNode(part);
      const { label, ...resource } = part;
      return createResourceChip(resource, label);
    });
  });
}

/** Types a text at the selection, or behind what is there. The browser can take it back. */
export function insertComposerText(editor: HTMLElement, text: string): void {
  const normalized = text.replaceAll(/\r\n?/g, "\n");
  if (normalized === "") return;
  if (selectedRange(editor)) editor.focus();
  else placeCaretAtEnd(editor);
  // Inserted as text this browser would build an element for every line, which takes seconds for a long one.
  const escaped = normalized.replaceAll("&", "&amp;").replaceAll("<", "&lt;");
  if (!document.execCommand("insertHTML", false, escaped)) {
    insertNodesAtSelection(editor, [document.createTextNode(normalized)]);
  }
}
