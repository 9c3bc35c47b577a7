import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** The key of the wiki that every organisation may have. */
export const ORGANIZATION_WIKI = "org";

/** A section shows the pages of one entity type, under its name. */
export interface WikiSectionRecord {
  readonly entity_type: string;
  readonly icon: string;
  readonly placement: "main" | "side";
}

/** A wiki of an organisation. Everybody there reads it and mends it. */
export interface WikiRecord extends StoredRecord {
  readonly organization_id: string;
  /** How addresses name it. */
  readonly key: string;
  readonly name: string;
  readonly is_default: boolean;
  /** Canvases that may be deleted meanwhile. */
  readonly home_page_id: string | null;
  readonly maintainer_id: string | null;
  /** Only the default wiki has one. */
  readonly researcher_id: string | null;
  /** In the order in which they are shown. */
  readonly sections: readonly WikiSectionRecord[];
}

/** Makes a canvas a page of a wiki. Copies of the canvas are none. */
export interface WikiPageRecord extends StoredRecord {
  readonly canvas_id: string;
  readonly wiki_id: string;
  readonly entity_type: string | null;
}

export const wikis = collection<WikiRecord>("wikis");
export const wikiPages = collection<WikiPageRecord>("wiki-pages");

const wikisOf = lookup(wikis, ({ organization_id }) => organization_id);
export const pagesOfWiki = lookup(wikiPages, ({ wiki_id }) => wiki_id);

/** The default one first. */
export function wikisOfOrganization(store: Store, organizationId: string): readonly WikiRecord[] {
  return wikisOf(store, organizationId).toSorted((a, b) => Number(b.is_default) - Number(a.is_default));
}

/** The organisation's wiki of that key; without a key its default one. */
export function findWiki(
  store: Store,
  organizationId: string,
  key: string | null | undefined,
): WikiRecord | undefined {
  return wikisOf(store, organizationId).find((wiki) => (key ? wiki.key === key : wiki.is_default));
}
