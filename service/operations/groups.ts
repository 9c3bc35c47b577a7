import { forbidden, notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { type GroupRecord, groupAnswer, groups as groupsIn, membersOf } from "../records/groups";
import { type Person, userAnswer } from "../records/people";
import { pick } from "../records/pick";
import { hasWords, searchWords } from "../records/search";
import { ownFileFor } from "../rights/files";
import type { Store } from "../store/store";
import { changePolicy } from "./change-policy";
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

  updateGroup({ user, path, body, store, service }) {
    if (user.role !== "admin") throw forbidden("Only admins can change groups");
    const group = groupOf(store, user, path.group_id);
    const changes = pick(body, "name", "description", "icon", "icon_file_id");
    if (group.source && (changes.name ?? changes.description) !== undefined) {
      throw new ServiceError(409, "Your directory keeps this group's details in step. Change them there.");
    }
    if (body.icon_file_id) ownFileFor(store, user, body.icon_file_id);
    changePolicy(service, user, { id: group.id, name: group.name }, body.policy);
    const changed = groupsIn(store).patch(group.id, changes);
    const changedFields = Object.keys(changes);
    if (changedFields.length > 0) {
      recordAuditEvent(service, "group_changed", user, {
        group_id: group.id,
        group_name: group.name,
        changed_fields: changedFields,
      });
    }
    return { data: groupAnswer(service, changed ?? group) };
  },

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
