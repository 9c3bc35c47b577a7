import { relationshipsPathOf, resolvePartPath } from "@/shared/office-files/part-paths";
import type { PackageParts } from "@/shared/office-files/unpack-package";
import { attributeOf, parseXmlPart } from "./package-xml";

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
