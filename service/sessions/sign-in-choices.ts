import { matchesPerson, type Person, people } from "../records/people";
import { searchWords } from "../records/search";
import type { Store } from "../store/store";

interface Choices {
  readonly organizationId: string;
  readonly people: readonly Person[];
}

/** So many of each organisation are listed at first and after a search. */
const SHOWN = 5;
const FOUND = 20;

/** Who can sign in, by organisation, in the order in which they were seeded or joined. */
export function findSignInChoices(store: Store, search = ""): Choices[] {
  const words = searchWords(search);
  const size = words.length > 0 ? FOUND : SHOWN;
  const found = new Map<string, Person[]>();
  for (const person of people(store).list()) {
    if (person.type !== "user" || person.status !== "active" || !matchesPerson(person, words)) continue;
    const group = found.get(person.organization_id) ?? [];
    if (group.length < size) group.push(person);
    found.set(person.organization_id, group);
  }
  return [...found].map(([organizationId, group]) => ({ organizationId, people: group }));
}
