/*
 * Lists, reads, creates, changes and deletes the groups of the user's own organisation, and their
 * members. Reading is open to the whole organisation, while changes need an admin. A group kept in
 * step by a directory refuses changes to its name, description and members, and can't be deleted
 * here. Changes to a group are stored first and then recorded as audit events, which carry its id
 * and name.
 */
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import {
  type GroupRecord,
  groupAnswer,
  groups as groupsIn,
  isSynced,
  membersOf,
  newGroup,
} from "../records/groups";
import { type Person, people, userAnswer } from "../records/people";
import { pick } from "../records/pick";
import { removeGroup } from "../records/remove-group";
import { hasWords, searchWords } from "../records/search";
import { checkIsAdmin } from "../rights/admins";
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

  createGroup({ user, body, store, service }) {
    checkIsAdmin(user, "create groups");
    if (body.icon_file_id) ownFileFor(store, user, body.icon_file_id);
    // The sent fields come after the defaults of a new group and so override them.
    const group = groupsIn(store).put({
      ...newGroup(createId("group"), user.organization_id, checkedName(body.name)),
      ...pick(body, "description", "icon", "icon_file_id"),
    });
    recordAuditEvent(service, "group_created", user, named(group));
    return { data: groupAnswer(service, group) };
  },

  updateGroup({ user, path, body, store, service }) {
    checkIsAdmin(user, "change groups");
    const group = groupOf(store, user, path.group_id);
    // The name is added only when it was sent, because the keys of this object become the list of
    // changed fields in the audit event.
    const changes = {
      ...pick(body, "description", "icon", "icon_file_id"),
      ...(body.name !== undefined && { name: checkedName(body.name) }),
    };
    // Refuses a name or a description, and also a null description, since only undefined counts as
    // not sent. The icon of such a group can still be changed.
    if (isSynced(store, group) && (changes.name ?? changes.description) !== undefined) {
      throw new ServiceError(409, "Your directory keeps this group's details in step. Change them there.");
    }
    if (body.icon_file_id) ownFileFor(store, user, body.icon_file_id);
    // Comes after the checks on name, directory and icon file, so a request refused by one of them
    // leaves the policy as it was.
    changePolicy(service, user, { id: group.id, name: group.name }, body.policy);
    const changed = groupsIn(store).patch(group.id, changes);
    const changedFields = Object.keys(changes);
    // A request that changes no field of the group itself, such as one with only a policy, records
    // no change here.
    if (changedFields.length > 0) {
      recordAuditEvent(service, "group_changed", user, {
        ...named(group),
        changed_fields: changedFields,
      });
    }
    return { data: groupAnswer(service, changed ?? group) };
  },

  deleteGroup({ user, path, store, service }) {
    const group = changeableGroup(store, user, path.group_id);
    removeGroup(store, group.id);
    // Uses the record read before the removal, as the group can no longer be looked up.
    recordAuditEvent(service, "group_deleted", user, named(group));
    return { data: null };
  },

  listGroupMembers({ user, path, query, store, service }) {
    // Needs no admin and works for directory groups too, as nothing is changed.
    const members = membersOf(store, groupOf(store, user, path.group_id));
    return page(members, query, (person) => userAnswer(service, person));
  },

  createGroupMember({ user, path, body, store, service }) {
    const group = changeableGroup(store, user, path.group_id);
    const person = people(store).get(body.user_id);
    // Also covers an unknown id: the missing person has no organisation, which never equals the
    // user's.
    if (person?.organization_id !== user.organization_id) throw notFound("User");
    // Adding a member twice succeeds without a write or a second audit event, and keeps the id
    // from being listed twice.
    if (group.member_ids.includes(person.id)) return { data: null };
    changeMembers(service, user, group, [...group.member_ids, person.id]);
    return { data: null };
  },

  deleteGroupMember({ user, path, store, service }) {
    const group = changeableGroup(store, user, path.group_id);
    // Another admin may have been quicker: the person is out, as both wish.
    if (!group.member_ids.includes(path.user_id)) return { data: null };
    const others = group.member_ids.filter((id) => id !== path.user_id);
    changeMembers(service, user, group, others);
    return { data: null };
  },
});

/** A group of somebody's own organisation. */
export function groupOf(store: Store, user: Person, id: string): GroupRecord {
  const group = groupsIn(store).get(id);
  // An unknown group and one of another organisation end in the same error, so callers can't tell
  // them apart.
  if (group?.organization_id !== user.organization_id) throw notFound("Group");
  return group;
}

/** A group whose members an admin may change: those of a directory follow it. */
function changeableGroup(store: Store, user: Person, id: string): GroupRecord {
  // The right is checked before the lookup, so somebody who isn't an admin is refused alike
  // whether or not the group exists.
  checkIsAdmin(user, "change groups");
  const group = groupOf(store, user, id);
  if (isSynced(store, group)) {
    throw new ServiceError(409, "Your directory keeps this group's members in step. Change them there.");
  }
  return group;
}

/**
 * Takes the complete new list, not the difference, and replaces the old one with it. Callers have
 * to build it from the group they have just read, or members would be lost.
 */
function changeMembers(
  service: ServiceContext,
  user: Person,
  group: GroupRecord,
  memberIds: readonly string[],
): void {
  groupsIn(service.store).patch(group.id, { member_ids: memberIds });
  recordAuditEvent(service, "group_changed", user, { ...named(group), changed_fields: ["members"] });
}

/**
 * Returns the trimmed name, so " Night shift " is stored as "Night shift". A name of blanks alone
 * is refused.
 */
function checkedName(name: string): string {
  const checked = name.trim();
  if (!checked) throw new ServiceError(422, "A group needs a name");
  return checked;
}

/**
 * The name goes along with the id so that an event still tells which group it was once the group
 * is deleted.
 */
function named({ id, name }: GroupRecord) {
  return { group_id: id, group_name: name };
}
