import { matchesPerson, type Person, people, searchWords } from "../records/people";
import type { Store } from "../store/store";

interface Choices {
  readonly organizationId: string;
  readonly people: readonly Person[];
}

/** So many of an organisation are listed; a search finds the others. */
const SHOWN = 8;

/** Who can sign in, by organisation, in the order in which they were seeded or joined. */
export function findSignInChoices(store: Store, search = ""): Choices[] {
  const words = searchWords(search);
  const found = new Map<string, Person[]>();
  for (const person of people(store).list()) {
    if (person.type !== "user" || person.status !== "active" || !matchesPerson(person, words)) continue;
    const group = found.get(person.organization_id) ?? [];
    if (group.length < SHOWN) group.push(person);
    found.set(person.organization_id, group);
  }
  return [...found].map(([organizationId, group]) => ({ organizationId, people: group }));
}
