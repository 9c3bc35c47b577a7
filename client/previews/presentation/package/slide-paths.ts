import { childOf, childrenOf } from "@/client/previews/package/package-xml";
import { readPartRelationships, relationshipIdOf } from "@/client/previews/package/part-relationships";
import type { PackageParts } from "@/shared/office-files/unpack-package";
import { PRESENTATION_PATH } from "./theme";

/** Where the slides lie, in their order. Without a list the package's own order has to do. */
export function listSlidePaths(zip: PackageParts, presentation: Element): string[] {
  const relationships = readPartRelationships(zip, PRESENTATION_PATH);
  const listed = childrenOf(childOf(presentation, "sldIdLst"), "sldId").flatMap(
    (slide) => relationships.get(relationshipIdOf(slide) ?? "")?.target ?? [],
  );
  // A slide stands in the list once. A few letters more must not make thousands of it.
  if (listed.length > 0) return [...new Set(listed)];
  const related = [...relationships.values()].filter(({ type }) => type.endsWith("/slide"));
  if (related.length > 0) return related.map(({ target }) => target);
  return [...zip.keys()]
    .flatMap((path) => {
      const number = /^ppt\/slides\/slide(\d+)\.xml$/.exec(path)?.[1];
      return number ? [{ path, number: Number(number) }] : [];
    })
    .sort((one, other) => one.number - other.number)
    .map(({ path }) => path);
}
