/**
 * Reads the XML of office documents by local names, without a page: in a worker too. A part may hold millions of
 * elements, so it is read from front to back, and only what was asked for is built.
 */
export interface XmlElement {
  /** Without its namespace's prefix. */
  readonly name: string;
  /** As written; `attribute` reads one of them. */
  readonly attributes: string;
  readonly nodes: readonly (XmlElement | string)[];
}

/** Whether an element is given with all that it holds, or only its beginning as soon as it is reached. */
type Choose = (name: string, parentName: string | undefined) => "whole" | "opening" | undefined;

/** No document that people write nests as deep. */
const MAX_DEPTH = 1_000;
/** The widest row of a sheet has some 50,000. */
const MAX_NODES_OF_ELEMENT = 1_000_000;

const CDATA_START = "<![CDATA[";
const CDATA_END = "]]>";
const SLASH = "/".charCodeAt(0);
const TAG_END = ">".charCodeAt(0);
const DOUBLE_QUOTE = '"'.charCodeAt(0);
const SINGLE_QUOTE = "'".charCodeAt(0);
const ATTRIBUTE = /([^\s=]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;

/** The chosen elements in the document's order. Throws where it isn't well formed. */
export function* xmlElements(text: string, choose: Choose): Generator<XmlElement> {
  const builder = new ElementBuilder(choose);
  let position = text.indexOf("<");
  if (position < 0) throw new Error("The document isn't well formed");
  while (position >= 0) {
    if (text.startsWith(CDATA_START, position)) {
      const end = endOf(text, CDATA_END, position);
      builder.addText(text.slice(position + CDATA_START.length, end - CDATA_END.length));
      position = end;
    } else if (text.startsWith("<!--", position)) position = endOf(text, "-->", position);
    else if (text.startsWith("<?", position)) position = endOf(text, "?>", position);
    else if (text.startsWith("<!", position)) position = endOf(text, ">", position);
    else {
      const tagEnd = endOfTag(text, position + 1);
      const isClosing = text.charCodeAt(position + 1) === SLASH;
      const isEmpty = !isClosing && text.charCodeAt(tagEnd - 1) === SLASH;
      const tag = text.slice(position + (isClosing ? 2 : 1), isEmpty ? tagEnd - 1 : tagEnd);
      const opened = isClosing ? undefined : builder.open(tag);
      if (opened) yield opened;
      const closed = isClosing || isEmpty ? builder.close(isEmpty ? undefined : tag.trimEnd()) : undefined;
      if (closed) yield closed;
      position = tagEnd + 1;
    }
    const next = text.indexOf("<", position);
    if (next > position && builder.isBuilding) builder.addText(decodeReferences(text.slice(position, next)));
    position = next;
  }
  builder.end();
}

/** A whole document as a tree, for parts that are small. */
export function parseXml(text: string): XmlElement {
  const [root] = [...xmlElements(text, () => "whole")];
  if (!root) throw new Error("The document is empty");
  return root;
}

export function attribute({ attributes }: XmlElement, name: string): string | undefined {
  // One expression for the millions of cells that a sheet may have.
  ATTRIBUTE.lastIndex = 0;
  for (let found = ATTRIBUTE.exec(attributes); found; found = ATTRIBUTE.exec(attributes)) {
    const [, fullName = "", inDouble, inSingle] = found;
    if (fullName === name || localName(fullName) === name)
      return decodeReferences(inDouble ?? inSingle ?? "");
  }
  return undefined;
}

/** An attribute's number; undefined when there is none. */
export function numericAttribute(element: XmlElement, name: string): number | undefined {
  const text = attribute(element, name)?.trim();
  const value = text ? Number(text) : Number.NaN;
  return Number.isFinite(value) ? value : undefined;
}

export function childElements(element: XmlElement | undefined, name: string): XmlElement[] {
  return (element?.nodes ?? []).filter(
    (node): node is XmlElement => typeof node !== "string" && node.name === name,
  );
}

export function childElement(element: XmlElement | undefined, name: string): XmlElement | undefined {
  return element?.nodes.find((node): node is XmlElement => typeof node !== "string" && node.name === name);
}

/** All elements of the name below an element, in the document's order. */
export function* descendants(element: XmlElement, name: string): Generator<XmlElement> {
  for (const node of element.nodes) {
    if (typeof node === "string") continue;
    if (node.name === name) yield node;
    yield* descendants(node, name);
  }
}

/** All text within an element. */
export function textWithin(element: XmlElement | undefined): string {
  return (element?.nodes ?? []).map((node) => (typeof node === "string" ? node : textWithin(node))).join("");
}

interface OpenElement extends XmlElement {
  readonly nodes: (XmlElement | string)[];
}

/** Keeps what is open around the current place, and builds the elements that were chosen. */
class ElementBuilder {
  /** The full names of the open elements. */
  readonly #around: string[] = [];
  /** The open ones among them that are built, the innermost last. */
  readonly #built: OpenElement[] = [];
  #nodeCount = 0;

  readonly #choose: Choose;

  constructor(choose: Choose) {
    this.#choose = choose;
  }

  get isBuilding(): boolean {
    return this.#built.length > 0;
  }

  /** Takes a tag's name and attributes; gives the element if it was chosen for its beginning. */
  open(tag: string): XmlElement | undefined {
    const nameEnd = tag.search(/\s/);
    const fullName = nameEnd < 0 ? tag : tag.slice(0, nameEnd);
    const parent = this.#around.at(-1);
    this.#around.push(fullName);
    if (this.#around.length > MAX_DEPTH)
      throw new Error("The document's elements lie too deep in each other");

    const name = localName(fullName);
    const choice = this.isBuilding ? "whole" : this.#choose(name, parent && localName(parent));
    if (!choice) return undefined;
    const element = { name, attributes: nameEnd < 0 ? "" : tag.slice(nameEnd), nodes: [] };
    if (choice === "opening") return element;
    if (this.isBuilding) this.#add(element);
    else this.#nodeCount = 0;
    this.#built.push(element);
    return undefined;
  }

  /** Ends the innermost element, whose name must be the given one; gives it if it was to be built whole. */
  close(fullName: string | undefined): XmlElement | undefined {
    const opened = this.#around.pop();
    if (opened === undefined || (fullName !== undefined && opened !== fullName)) {
      throw new Error(`The document isn't well formed at the end of "${fullName}"`);
    }
    const element = this.#built.pop();
    return this.isBuilding ? undefined : element;
  }

  addText(text: string): void {
    if (this.isBuilding) this.#add(text);
  }

  end(): void {
    if (this.#around.length > 0) throw new Error("The document ends too early");
  }

  #add(node: XmlElement | string): void {
    this.#nodeCount += 1;
    if (this.#nodeCount > MAX_NODES_OF_ELEMENT) throw new Error("An element of the document is too large");
    this.#built.at(-1)?.nodes.push(node);
  }
}

function localName(fullName: string): string {
  return fullName.slice(fullName.indexOf(":") + 1);
}

function endOf(text: string, mark: string, from: number): number {
  const start = text.indexOf(mark, from);
  if (start < 0) throw new Error("The document ends too early");
  return start + mark.length;
}

/** The place of the ">" that ends a tag: values in quotes may hold others. */
function endOfTag(text: string, from: number): number {
  let quote: number | undefined;
  for (let index = from; index < text.length; index += 1) {
    const code = text.charCodeAt(index);
    if (quote !== undefined) {
      if (code === quote) quote = undefined;
    } else if (code === TAG_END) return index;
    else if (code === DOUBLE_QUOTE || code === SINGLE_QUOTE) quote = code;
  }
  throw new Error("The document ends too early");
}

const NAMED_CHARACTERS: Readonly<Record<string, string>> = {
  "&lt;": "<",
  "&gt;": ">",
  "&amp;": "&",
  "&quot;": '"',
  "&apos;": "'",
};

function decodeReferences(text: string): string {
  if (!text.includes("&")) return text;
  return text.replace(/&(?:#x([0-9a-f]+)|#([0-9]+)|\w+);/gi, (reference, hex?: string, decimal?: string) => {
    const code = hex ? Number.parseInt(hex, 16) : Number(decimal);
    if (code <= 0x10ffff) return String.fromCodePoint(code);
    return NAMED_CHARACTERS[reference] ?? reference;
  });
}
