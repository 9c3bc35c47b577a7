import type { PackageParts } from "@/shared/office-files/unpack-package";

/** Far more than a slide of drawings takes. */
const MAX_XML_BYTES = 16 * 1024 * 1024;
/** Of all parts that are read from one package. Parsed they are many times as large, and take seconds. */
const MAX_ELEMENTS = 1_500_000;
/** Of what is read in one turn, a slide with its charts: the page stands still meanwhile. */
const MAX_ELEMENTS_IN_TURN = 100_000;

const TAG_START = "<".charCodeAt(0);
const SLASH = "/".charCodeAt(0);

interface ElementCount {
  readonly total: number;
  readonly inTurn: number;
}

const elementCounts = new WeakMap<PackageParts, ElementCount>();

/** To be called where the page may pause between two parts of a package. */
export function startTurn(parts: PackageParts): void {
  elementCounts.set(parts, { total: elementCounts.get(parts)?.total ?? 0, inTurn: 0 });
}

/** The root element of a part, or nothing if the package lacks it. A part that can't be read throws. */
export function parseXmlPart(parts: PackageParts, path: string): Element | undefined {
  const bytes = parts.get(path);
  if (!bytes) return undefined;
  const counted = elementCounts.get(parts);
  const added = countElements(bytes);
  const count = { total: (counted?.total ?? 0) + added, inTurn: (counted?.inTurn ?? 0) + added };
  if (bytes.length > MAX_XML_BYTES || count.total > MAX_ELEMENTS || count.inTurn > MAX_ELEMENTS_IN_TURN)
    throw new Error(`${path} is too large to be read`);
  elementCounts.set(parts, count);
  const text = new TextDecoder().decode(bytes);
  // Packages declare no document types. One that does could let a few letters grow into gigabytes.
  if (text.includes("<!DOCTYPE")) throw new Error(`${path} declares a document type`);
  const xml = new DOMParser().parseFromString(text, "application/xml");
  if (xml.querySelector("parsererror")) throw new Error(`${path} is damaged`);
  return xml.documentElement;
}

function countElements(bytes: Uint8Array): number {
  let count = 0;
  for (let at = bytes.indexOf(TAG_START); at >= 0; at = bytes.indexOf(TAG_START, at + 1)) {
    if (bytes[at + 1] !== SLASH) count += 1;
  }
  return count;
}

// Elements and attributes are told by their local names: writers choose the prefixes.

export function childOf(element: Element | undefined, name: string): Element | undefined {
  for (let child = element?.firstElementChild; child; child = child.nextElementSibling) {
    if (child.localName === name) return child;
  }
  return undefined;
}

export function childrenOf(element: Element | undefined, name?: string): Element[] {
  const children = element ? [...element.children] : [];
  return name === undefined ? children : children.filter((child) => child.localName === name);
}

/** The first one within the element, at any depth. */
export function descendantOf(element: Element | undefined, name: string): Element | undefined {
  return element?.getElementsByTagNameNS("*", name)[0];
}

export function attributeOf(element: Element | undefined, name: string): string | undefined {
  if (!element) return undefined;
  const plain = element.getAttribute(name);
  if (plain !== null) return plain;
  for (const attribute of element.attributes) if (attribute.localName === name) return attribute.value;
  return undefined;
}

/** The attribute's number, or the default where it is missing or no number. */
export function numberOf(element: Element | undefined, name: string, missing: number): number;
export function numberOf(element: Element | undefined, name: string): number | undefined;
export function numberOf(element: Element | undefined, name: string, missing?: number): number | undefined {
  const text = attributeOf(element, name)?.trim();
  const value = text ? Number(text) : Number.NaN;
  return Number.isFinite(value) ? value : missing;
}
