import type { ResourcePillSelection } from "@/shared/document/schema/resource-pill";

/** A pill in a text: the kind of resource, then the keys of what was chosen. */
export const PILL_TEXT = /\{\{resource:([a-z0-9_]+)(?::([^{}\s]*))?\}\}/;

export function writePill(resourceType: string, selection: readonly ResourcePillSelection[] | null): string {
  const keys = (selection ?? []).map(({ key }) => encodeURIComponent(key)).join(",");
  return keys ? `{{resource:${resourceType}:${keys}}}` : `{{resource:${resourceType}}}`;
}

/** The names of what was chosen aren't in the text: until they are looked up, the keys stand for them. */
export function readPillSelection(keys: string | undefined): ResourcePillSelection[] | null {
  const selection = (keys ?? "")
    .split(",")
    .filter(Boolean)
    .map((text) => {
      const key = decodeKey(text);
      return { key, label: key };
    });
  return selection.length > 0 ? selection : null;
}

function decodeKey(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
