import { type Doc, XmlElement, XmlText } from "yjs";

/** Under this name editors keep the text of a shared document. */
export const TEXT = "default";

/**
 * Whoever writes in a new canvas before it has arrived begins a text of their own. The empty line that arrives then,
 * made to be written on, is one too many.
 */
export function dropSpareLine(document: Doc): void {
  const text = document.getXmlFragment(TEXT);
  const blocks = text.toArray();
  const arrived = blocks.filter((block) => block._item?.id.client !== document.clientID);
  const [line] = arrived;
  if (!line || arrived.length > 1 || blocks.length === 1 || !isEmptyLine(line)) return;
  text.delete(blocks.indexOf(line));
}

function isEmptyLine(block: unknown): boolean {
  if (!(block instanceof XmlElement) || block.nodeName !== "paragraph") return false;
  return block.toArray().every((text) => text instanceof XmlText && text.length === 0);
}
