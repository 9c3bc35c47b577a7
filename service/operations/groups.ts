import { notFound } from "../contract/service-error";
import { type GroupRecord, groupAnswer, groups as groupsIn, membersOf } from "../records/groups";
import { type Person, userAnswer } from "../records/people";
import { hasWords, searchWords } from "../records/search";
import type { Store } from "../store/store";
import { operations } from "./operations";
import { page } from "./page";

export const groups = operations({
  listGroups({ user, query, store, service }) {
    const words = searchWords(query.query);
    const found = groupsIn(store)
      .list()
      .filter((group) => group.organization_id === user.organization_id && hasWords(group.name, words));
    return page(found, query, (group) => groupAnswer(service, group));
  },

  getGroup: ({ user, path, store, service }) => ({
    data: groupAnswer(service, groupOf(store, user, path.group_id)),
  }),

  listGroupMembers({ user, path, query, store, service }) {
    const members = membersOf(store, groupOf(store, user, path.group_id));
    return page(members, query, (person) => userAnswer(service, person));
  },
});

/** A group of somebody's own organisation. */
export function groupOf(store: Store, user: Person, id: string): GroupRecord {
  const group = groupsIn(store).get(id);
  if (group?.organization_id !== user.organization_id) throw notFound("Group");
  return group;
}
