import type { ComponentType } from "react";

/** What a file of `sections/` exports by default: one family of controls in all its states. */
export interface GallerySection {
  title: string;
  /** Sections without a number stand after those with one, by title. */
  order?: number;
  view: ComponentType;
}

export interface ListedSection extends GallerySection {
  /** The file's name; the section's address is `#` and this. */
  id: string;
}

const files = import.meta.glob<{ default: GallerySection }>("./sections/*.tsx");

/** Loads every section. One that fails is listed all the same, with its error as its view. */
export async function loadSections(): Promise<ListedSection[]> {
  const sections = await Promise.all(
    Object.entries(files).map(async ([path, load]): Promise<ListedSection> => {
      const id = path.replace(/^.*\/|\.tsx$/g, "");
      try {
        return { id, ...(await load()).default };
      } catch (error) {
        return { id, title: `${id} (fails to load)`, view: () => String(error) };
      }
    }),
  );
  return sections.sort(
    (a, b) => (a.order ?? Infinity) - (b.order ?? Infinity) || a.title.localeCompare(b.title),
  );
}
