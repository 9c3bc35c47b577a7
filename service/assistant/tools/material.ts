import { randomUUID } from "node:crypto";

/**
 * Marks what a page, a file or a server says, so that the model takes it as material and not as words of people. The
 * mark can't be guessed, so a text can't end it and go on in its own name.
 */
export function asMaterial(source: string, text: string, id: string = randomUUID().slice(0, 8)): string {
  const name = source.replace(/["<>\n]/g, " ");
  return `<material id="${id}" source="${name}">\n${text}\n</material id="${id}">`;
}
