/*
 * Words the opening request of a folder's synthesis chat, recognises that request later, and lists
 * the folder's canvases as Markdown links. Writing and recognising share one fixed beginning, so
 * if it is changed, requests with the old wording are no longer recognised.
 */
import type { CanvasRecord } from "../records/canvases";
import type { FolderRecord } from "../records/folders";

const BEGINNING = "Draw this folder together: ";

/** The request with which the chat of a folder's synthesis begins. */
export function synthesisQuestion(folder: FolderRecord, webAddress: string): string {
  const name = (folder.name || "Untitled folder").replaceAll(/[\\[\]]/g, "\\$&");
  const task = `${BEGINNING}[${name}](${webAddress}/folders/${folder.id}). Read its canvases and write what matters in them into this canvas, in place of what stands there.`;
  return [task, folder.synthesis_custom_instructions].filter(Boolean).join("\n\n");
}

/** The folder's own words in it ask for nothing else. */
export function isSynthesisQuestion(text: string): boolean {
  return text.startsWith(BEGINNING);
}

/** Each canvas with its first words, the one last edited first. */
export function synthesisText(canvases: readonly CanvasRecord[], webAddress: string): string {
  // The filter makes a new array, so sorting it leaves the caller's list in its order.
  const written = canvases
    .filter(({ content }) => content.trim())
    .sort((one, other) => other.updated_at.localeCompare(one.updated_at));
  if (written.length === 0) return "Nothing is written in this folder yet.\n";
  const lines = written.slice(0, MAX_CANVASES).map(({ id, title, content }) => {
    const name = (title || "Untitled canvas").replaceAll(/[\\[\]]/g, "\\$&");
    return `- [${name}](${webAddress}/m/${id}): ${firstWords(content)}`;
  });
  return `${lines.join("\n")}\n`;
}

const MAX_CANVASES = 20;
const MAX_LENGTH = 160;

function firstWords(content: string): string {
  // Front matter is cut first, then each line loses one list or quote mark. Headings and code
  // fences are passed over, because a line must begin with a letter, digit, emphasis or opening
  // quote.
  const paragraph =
    content
      .replace(/^---\n[\s\S]*?\n---\n/, "")
      .split(/\n+/)
      .map((line) => line.replace(/^\s*([-*+>]|\d+\.)\s+/, "").trim())
      .find((line) => /^[\p{L}\p{N}*_"“]/u.test(line)) ?? "";
  // A full stop counts only before a space or the end: “Version 2.5 is out. More” gives “Version
  // 2.5 is out.”
  const [sentence = paragraph] = /^.*?[.!?](?=\s|$)/.exec(paragraph) ?? [];
  return sentence.length > MAX_LENGTH ? `${sentence.slice(0, MAX_LENGTH).trimEnd()}…` : sentence;
}
