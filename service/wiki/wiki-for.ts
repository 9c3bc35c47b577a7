import type { ServiceContext } from "../context";
import { notFound } from "../contract/service-error";
import type { Person } from "../records/people";
import { findWiki, ORGANIZATION_WIKI, type WikiRecord } from "../records/wikis";
import { addWiki } from "./add-wiki";

/** The wiki into which a person puts a page. The organisation's own one begins with its first page. */
export function wikiFor(service: ServiceContext, person: Person, key?: string): WikiRecord {
  const found = findWiki(service.store, person.organization_id, key);
  if (found) return found;
  if (key && key !== ORGANIZATION_WIKI) throw notFound("Wiki");
  return addWiki(service, person);
}
