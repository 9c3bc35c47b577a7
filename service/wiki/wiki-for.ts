import { notFound, ServiceError } from "../contract/service-error";
import type { Person } from "../records/people";
import { findWiki, type WikiRecord } from "../records/wikis";
import type { Store } from "../store/store";

/** The wiki of the person's organisation into which they put a page. */
export function wikiFor(store: Store, person: Person, key: string | undefined): WikiRecord {
  const found = findWiki(store, person.organization_id, key);
  if (found) return found;
  throw key ? notFound("Wiki") : new ServiceError(409, "Your organization has no wiki yet");
}
