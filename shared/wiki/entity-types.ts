/** A page says what it is about by its entity type, and pages of one type make a section of the same name. */
const LONGEST_ENTITY_TYPE = 60;

/** The section of the latest pages: no entity type may take its place. */
export const RECENT_PAGES = "recent-pages";

/** The type of a section's pages, from the name that somebody gives the section. */
export function entityTypeFromName(sectionName: string): string {
  return sectionName.trim().replace(/\s+/g, " ");
}

/** A section's name in addresses and lists. Types that differ only in case or signs are the same one. */
export function sectionSlug(entityType: string): string {
  return (
    entityType
      .normalize("NFC")
      .toLowerCase()
      .match(/[\p{L}\p{M}\p{N}]+/gu) ?? []
  ).join("-");
}

/** Why no section can have this name; nothing when one can. */
export function entityTypeError(entityType: string): string | undefined {
  if (entityType.length > LONGEST_ENTITY_TYPE) return `Use at most ${LONGEST_ENTITY_TYPE} characters.`;
  const slug = sectionSlug(entityType);
  if (slug === "") return "Use at least one letter or number.";
  return slug === RECENT_PAGES ? "This name is taken. Choose another one." : undefined;
}
