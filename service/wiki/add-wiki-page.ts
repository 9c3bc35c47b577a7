/*
 * Adds a page to a wiki as a canvas plus a record that ties the two together. The entity type is
 * settled first, because the wiki's own spelling of it goes into both the content and the record.
 * All of it happens in one transaction, so that a new section comes together with its page.
 */
import { entityTypeError, entityTypeFromName, sectionSlug } from "@/shared/wiki/entity-types";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { addCanvas } from "../records/add-canvas";
import type { CanvasRecord } from "../records/canvases";
import { creatorGrant, type Grant } from "../records/grants";
import type { Person } from "../records/people";
import { type WikiRecord, wikiPages, wikis } from "../records/wikis";

/** A wiki is everybody's to read and to mend. */
const EVERYBODY: Grant = { grantee_type: "organization", permission_level: "editor", source: "direct" };

/**
 * An entity_type of null puts the page in no section. Content that is given is stored as it is,
 * without a kind added.
 */
interface NewPage {
  readonly title: string | null;
  readonly icon?: string;
  readonly entity_type: string | null;
  readonly content?: string;
}

/** Makes a page; the first of its entity type opens a section. */
export function addWikiPage(
  service: ServiceContext,
  person: Person,
  wiki: WikiRecord,
  { title, icon, entity_type, content }: NewPage,
): CanvasRecord {
  const { store } = service;
  return store.transaction(() => {
    const kind = entity_type === null ? null : entityTypeIn(service, wiki, entity_type);
    const canvas = addCanvas(service, person, {
      canvas_type: "wiki",
      title,
      icon: icon ?? null,
      content: content ?? (kind === null ? "" : `---\nkind: ${JSON.stringify(kind)}\n---\n`),
      grants: [creatorGrant(person.id), EVERYBODY],
    });
    // The record shares the canvas's id, so either leads to the other.
    wikiPages(store).put({ id: canvas.id, canvas_id: canvas.id, wiki_id: wiki.id, entity_type: kind });
    return canvas;
  });
}

/** As the wiki writes it already. */
function entityTypeIn({ store }: ServiceContext, { id }: WikiRecord, sent: string): string {
  const wanted = entityTypeFromName(sent);
  const refusal = entityTypeError(wanted);
  if (refusal) throw new ServiceError(422, refusal);
  // Read from the store, as the record passed in may be older than the last section.
  const sections = wikis(store).get(id)?.sections ?? [];
  // Names with the same slug are one type, and the spelling that came first stays.
  const section = sections.find(({ entity_type }) => sectionSlug(entity_type) === sectionSlug(wanted));
  if (section) return section.entity_type;
  const added = { entity_type: wanted, icon: "IconFileText", placement: "main" } as const;
  wikis(store).patch(id, { sections: [...sections, added] });
  return wanted;
}
