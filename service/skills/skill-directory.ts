/*
 * Searches the stored listings by the words of their name and source, and marks those that the
 * person has already. Filtering and sorting come before the cut, so that the limit keeps the most
 * installed matches.
 */
import type { SkillDirectoryResult } from "@/api/types";
import type { Person } from "../records/people";
import { hasWords, searchWords } from "../records/search";
import { collection, type Store, type StoredRecord } from "../store/store";
import { skillsOf } from "./installed-skills";

/** What a sample of an outside directory lists. */
export interface SkillListing
  extends StoredRecord,
    Required<Pick<SkillDirectoryResult, "name" | "source" | "source_type" | "listing_url" | "installs">> {
  /** The id of the GitHub folder that it leads to. */
  readonly folder: string;
}

export const skillListings = collection<SkillListing>("skill-listings");

const MOST_RESULTS = 50;

/** What most people use comes first. */
export function searchDirectory(
  store: Store,
  person: Person,
  { q, limit = 10 }: { readonly q: string; readonly limit?: number },
): SkillDirectoryResult[] {
  const words = searchWords(q);
  const origins = skillsOf(store, person).flatMap(({ external_origins = [] }) => external_origins);
  // Holds addresses as they were stored. A listing matches when its `listing_url` is exactly the
  // `origin_url` that an import from the marketplace wrote down.
  const installed = new Set(origins.map(({ origin_url }) => origin_url));
  // The limit is held between 1 and `MOST_RESULTS`: 0 gives one result, 200 gives 50.
  return skillListings(store)
    .list()
    .filter(({ name, source }) => hasWords(`${name} ${source}`, words))
    .sort((a, b) => b.installs - a.installs)
    .slice(0, Math.min(Math.max(limit, 1), MOST_RESULTS))
    .map(({ id, folder: _, ...listing }) => ({
      ...listing,
      listing_id: id,
      installed: installed.has(listing.listing_url),
    }));
}
