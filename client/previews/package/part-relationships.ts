import { attributeOf, parseXmlPart } from "./package-xml";
import type { PackageParts } from "./unpack-package";

export interface PartRelationship {
  readonly id: string;
  /** A path in the package or, where the relationship leads out of it, an address. */
  readonly target: string;
  /** Told by its ending, "/slide": there are two families of these names. */
  readonly type: string;
}

/** What a part refers to, by id and in the file's order. */
export function readPartRelationships(parts: PackageParts, path: string): Map<string, PartRelationship> {
  const relationships = new Map<string, PartRelationship>();
  const root = parseXmlPart(parts, relationshipsPathOf(path));
  for (const element of root?.getElementsByTagNameNS("*", "Relationship") ?? []) {
    const id = attributeOf(element, "Id");
    const target = attributeOf(element, "Target");
    const type = attributeOf(element, "Type");
    if (!id || !target || !type) continue;
    const isOutside = attributeOf(element, "TargetMode") === "External";
    relationships.set(id, { id, target: isOutside ? target : resolvePartPath(path, target), type });
  }
  return relationships;
}

/** Where the first part of a kind lies that another one refers to. */
export function relatedPath(
  relationships: ReadonlyMap<string, PartRelationship>,
  typeEnding: string,
): string | undefined {
  return [...relationships.values()].find(({ type }) => type.endsWith(typeEnding))?.target;
}

/** The id of the relationship that an element names. Its own `id` may be another one. */
export function relationshipIdOf(element: Element | undefined): string | undefined {
  const attributes = [...(element?.attributes ?? [])];
  return attributes.find(
    ({ localName, namespaceURI }) => localName === "id" && namespaceURI?.endsWith("/relationships"),
  )?.value;
}

/** Where the package keeps what a part refers to. */
export function relationshipsPathOf(path: string): string {
  const nameStart = path.lastIndexOf("/") + 1;
  return `${path.slice(0, nameStart)}_rels/${path.slice(nameStart)}.rels`;
}

/** Where a target lies that a part names relative to its own folder. */
export function resolvePartPath(sourcePath: string, target: string): string {
  const resolved: string[] = target.startsWith("/") ? [] : sourcePath.split("/").slice(0, -1);
  for (const step of target.split("/")) {
    if (step === "..") resolved.pop();
    else if (step !== "" && step !== ".") resolved.push(step);
  }
  return resolved.join("/");
}
