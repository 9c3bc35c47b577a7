import type { PackageParts } from "./unpack-package";

/** A parsed part takes many times its size in memory. */
const MAX_XML_BYTES = 48 * 1024 * 1024;

/** The root element of a part, or nothing if the package lacks it. A part that can't be read throws. */
export function parseXmlPart(parts: PackageParts, path: string): Element | undefined {
  const bytes = parts.get(path);
  if (!bytes) return undefined;
  if (bytes.length > MAX_XML_BYTES) throw new Error(`${path} is too large to be read`);
  const text = new TextDecoder().decode(bytes);
  // Packages declare no document types. One that does could let a few letters grow into gigabytes.
  if (text.includes("<!DOCTYPE")) throw new Error(`${path} declares a document type`);
  const xml = new DOMParser().parseFromString(text, "application/xml");
  if (xml.querySelector("parsererror")) throw new Error(`${path} is damaged`);
  return xml.documentElement;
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
