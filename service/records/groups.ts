/*
 * Stores groups as lists of person ids and answers who is in them, whom a grantee stands for, and
 * how a group looks to a client. Membership is tested on the ids alone, while counts and previews
 * first look the people up. Whether a group can be edited depends on both its own source and the
 * organisation's directory.
 */
import type { Group, ShareGrantee } from "@/api/types";
import type { ServiceContext } from "../context";
import { pictureAddress } from "../files/files";
import { collection, type Store, type StoredRecord } from "../store/store";
import { hasDirectory } from "./identity";
import { type Person, people, userAnswer } from "./people";
import { policyAnswer } from "./restrictions";

/** People of an organisation who are given access and rules together. */
export interface GroupRecord extends StoredRecord {
  readonly organization_id: string;
  readonly name: string;
  readonly description: string | null;
  /** The name of an icon, or an emoji. */
  readonly icon: string | null;
  readonly icon_file_id: string | null;
  readonly source: "scim" | null;
  /**
   * An id may have no person stored under it; membersOf passes over such ids.
   */
  readonly member_ids: readonly string[];
}

export const groups = collection<GroupRecord>("groups");

const PREVIEWED_MEMBERS = 5;

/**
 * Only builds the record; the caller has to store it. With a null source its members can be
 * changed from the start.
 */
export function newGroup(id: string, organizationId: string, name: string): GroupRecord {
  return {
    id,
    organization_id: organizationId,
    name,
    description: null,
    icon: null,
    icon_file_id: null,
    source: null,
    member_ids: [],
  };
}

export function isGroupMember(store: Store, groupId: string | null | undefined, person: Person): boolean {
  // Without an id, or with one that no group has, the answer is false and not an error.
  const group = groupId ? groups(store).get(groupId) : undefined;
  return group?.member_ids.includes(person.id) ?? false;
}

/** Whether somebody of the organisation is among those whom a grantee stands for. */
export function isAmongGrantees(store: Store, grantee: ShareGrantee, person: Person): boolean {
  // No case compares organisations: "organization" admits whoever is passed in, so the caller must
  // have made sure that the person belongs to it.
  switch (grantee.grantee_type) {
    case "organization":
      return true;
    case "admins":
      return person.role === "admin";
    case "group":
      return isGroupMember(store, grantee.grantee_group_id, person);
    // Any other type counts as one person, and a grantee without a user id matches nobody.
    default:
      return grantee.grantee_user_id === person.id;
  }
}

export function membersOf(store: Store, group: GroupRecord): Person[] {
  return group.member_ids.map((id) => people(store).get(id)).filter((person) => person !== undefined);
}

/** Whether a directory provides the group: it changes there only. */
export function isSynced(store: Store, { source, organization_id }: GroupRecord): boolean {
  // The source stays in the record when the directory goes, so this turns false without a change
  // to the group.
  return source !== null && hasDirectory(store, organization_id);
}

export function groupAnswer(service: ServiceContext, group: GroupRecord): Group {
  // The count is of people found, not of ids: with 7 ids of which one is unknown, member_count is
  // 6 and the preview shows the first 5.
  const members = membersOf(service.store, group);
  const isFromDirectory = isSynced(service.store, group);
  return {
    id: group.id,
    name: group.name,
    description: group.description,
    icon: group.icon,
    icon_url: pictureAddress(service, group.icon_file_id),
    source: isFromDirectory ? group.source : null,
    member_count: members.length,
    members_mutable: !isFromDirectory,
    policy: policyAnswer(service, group.organization_id, group.id),
    member_preview: members.slice(0, PREVIEWED_MEMBERS).map((person) => userAnswer(service, person)),
  };
}
