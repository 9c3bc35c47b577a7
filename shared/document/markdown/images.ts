import type { Node } from "@tiptap/pm/model";
import { escapeAddress, escapeHtml, escapeText, escapeTitle } from "./escape-text";

/** Pictures that somebody resized are written as a tag: markdown has no place for a size. */
export function writeImage({ attrs }: Node): string {
  const { src, alt, title, width, height } = attrs;
  if (width || height) {
    const attributes = Object.entries({ src, alt, title, width, height })
      .filter(([, value]) => value !== null && value !== "")
      .map(([name, value]) => ` ${name}="${escapeHtml(String(value))}"`);
    return `<img${attributes.join("")}>`;
  }
  const address = escapeAddress(src ?? "");
  return `![${escapeText(alt ?? "")}](${title ? `${address} "${escapeTitle(title)}"` : address})`;
}
