/*
 * Finds a readable name for whoever is in an audience, where the entries themselves hold just ids.
 * The ids are collected from the audience, people and groups are loaded by them, and the function
 * that is returned looks the names up in the two maps. Until a name has arrived a general label
 * stands in for it, so callers can draw at once.
 */
import { useQueries } from "@tanstack/react-query";
import type { Group, User } from "@/api/types";
import { apiQueryOptions } from "@/client/core/api/queries";
import { userDisplayName } from "@/client/core/format/people";
import { useUsersByIds } from "@/client/core/queries/users";
import { useOrganizationName } from "@/client/core/session/use-organization-name";
import type { ListingAudienceEntry } from "./audience";

interface KnownNames {
  readonly organizationName: string;
  readonly usersById: ReadonlyMap<string, User>;
  readonly groupsById: ReadonlyMap<string, Group>;
}

export function audienceEntryLabel(
  { grantee_type, grantee_user_id, grantee_group_id }: ListingAudienceEntry,
  { organizationName, usersById, groupsById }: KnownNames,
): string {
  if (grantee_type === "organization") return `Everyone in ${organizationName}`;
  if (grantee_type === "admins") return "Admins";
  // A group that is still loading, failed to load or has an empty name gets the general label.
  if (grantee_type === "group") return groupsById.get(grantee_group_id ?? "")?.name || "Selected group";
  const user = usersById.get(grantee_user_id ?? "");
  return (user && userDisplayName(user)) || "Selected person";
}

/** Names the entries of an audience, as far as they are loaded. */
export function useAudienceNames(
  audience: readonly ListingAudienceEntry[],
): (entry: ListingAudienceEntry) => string {
  const organizationName = useOrganizationName();
  // An entry without a user id gives an empty array, which flatMap drops, so no lookup is made for
  // groups or the admins.
  const { usersById } = useUsersByIds(audience.flatMap(({ grantee_user_id }) => grantee_user_id ?? []));
  const groupIds = audience.flatMap(({ grantee_group_id }) => grantee_group_id ?? []);
  const groupsById = useQueries({
    queries: [...new Set(groupIds)].map((id) => groupQueryOptions(id)),
    // Groups without data yet are left out of the map instead of being stored as undefined. The
    // outer data is the query's, the inner one is the field of the answer that holds the group.
    combine: (results) => new Map(results.flatMap(({ data }) => (data ? [[data.data.id, data.data]] : []))),
  });
  return (entry) => audienceEntryLabel(entry, { organizationName, usersById, groupsById });
}

export function groupQueryOptions(groupId: string) {
  return apiQueryOptions("get", "/groups/{group_id}", { params: { path: { group_id: groupId } } });
}
