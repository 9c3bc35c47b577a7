import { checkAddress } from "@/shared/address/check-address";

/** More than anybody reads in a message: such a text serves better as a file. */
const LARGE_TEXT_LENGTH = 10_000;

export type PastedContent =
  | { readonly kind: "files"; readonly files: readonly File[] }
  | { readonly kind: "large-text"; readonly text: string }
  | { readonly kind: "text"; readonly text: string; readonly isPlain: boolean };

/** The files or the text that somebody means to paste. Copied texts may come with a picture of themselves. */
export function readPastedContent(data: DataTransfer): PastedContent | null {
  const plain = data.getData("text/plain");
  const html = data.getData("text/html");
  const files = [...data.files];
  if (files.length > 0 && isMadeOfNames(plain, files)) return { kind: "files", files };

  const converted = html && htmlToComposerText(html);
  const text = converted || plain;
  if (text === "") return null;
  if (text.length > LARGE_TEXT_LENGTH) return { kind: "large-text", text };
  return { kind: "text", text, isPlain: !converted };
}

/** Some systems copy files together with their names. */
function isMadeOfNames(text: string, files: readonly File[]): boolean {
  const names = files.map(({ name }) => name);
  return text.split(/[\r\n]+/).every((line) => line === "" || names.includes(line));
}

/** Elements that the plain form of a copied text loses. All others paste best as they were written. */
const RICH_ELEMENTS = "a[href], li";

const IGNORED_ELEMENTS = /^(?:STYLE|SCRIPT|TEMPLATE|HEAD)$/;
const PARAGRAPHS = /^(?:P|UL|OL|H[1-6]|TABLE|BLOCKQUOTE|PRE)$/;
const LINES = /^(?:DIV|LI|TR|SECTION|ARTICLE|HR)$/;

/** Between blocks, however many of their ends meet, stands one break: the widest. A written one stays as it is. */
const BLOCK_BREAK = "\n";
const PARAGRAPH_BREAK = "\u2029";
const WRITTEN_BREAK = "\u2028";
const BREAKS = /[ \t]*[\n\u2028\u2029]+/g;

/** Copied HTML as markdown with its links and lists; empty when its plain form says as much. */
export function htmlToComposerText(html: string): string {
  // A parsed document runs no script and loads no picture.
  const { body } = new DOMParser().parseFromString(html, "text/html");
  return body.querySelector(RICH_ELEMENTS) ? withLineBreaks(textOf(body)) : "";
}

function textOf(parent: Element): string {
  let text = "";
  for (const node of parent.childNodes) {
    if (node instanceof Element) {
      text += elementText(node);
    } else if (node instanceof Text) {
      const words = parent.closest("pre")
        ? node.data.replaceAll("\n", WRITTEN_BREAK)
        : node.data.replaceAll(/\s+/g, " ");
      text += text === "" || /[\n\u2028\u2029]$/.test(text) ? words.trimStart() : words;
    }
  }
  return text;
}

function elementText(element: Element): string {
  const { tagName } = element;
  if (IGNORED_ELEMENTS.test(tagName)) return "";
  if (tagName === "BR") return WRITTEN_BREAK;
  if (tagName === "A") return linkText(element);
  if (tagName === "LI") return `${BLOCK_BREAK}${listItemText(element)}${BLOCK_BREAK}`;
  const text = textOf(element);
  const isNestedList = element.parentElement?.tagName === "LI";
  if (PARAGRAPHS.test(tagName) && !isNestedList) return `${PARAGRAPH_BREAK}${text}${PARAGRAPH_BREAK}`;
  return isNestedList || LINES.test(tagName) ? `${BLOCK_BREAK}${text}${BLOCK_BREAK}` : text;
}

function withLineBreaks(text: string): string {
  const widest = (run: string) =>
    run.includes(PARAGRAPH_BREAK) ? "\n\n" : "\n".repeat(Math.max(1, run.split(WRITTEN_BREAK).length - 1));
  return text.replaceAll(BREAKS, widest).trim();
}

function listItemText(item: Element): string {
  const list = item.parentElement;
  const items = [...(list?.children ?? [])].filter(({ tagName }) => tagName === "LI");
  const mark = list?.tagName === "OL" ? `${items.indexOf(item) + 1}.` : "-";
  return `${mark} ${withLineBreaks(textOf(item)).replaceAll("\n", `${WRITTEN_BREAK}  `)}`;
}

function linkText(link: Element): string {
  const label = withLineBreaks(textOf(link)).replaceAll(/\s+/g, " ");
  const written = link.getAttribute("href") ?? "";
  const address = checkAddress(written);
  if (address?.kind !== "web" || label === "") return label;
  if (label === address.href || label === written) return address.href;
  return `[${label.replaceAll(/[\\[\]]/g, "\\$&")}](${address.href})`;
}
