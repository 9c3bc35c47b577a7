import type { CurrentUser, User } from "@/api/types";

type SyncedAttributes = NonNullable<NonNullable<CurrentUser["organization"]>["scim_synced_attributes"]>;

/** What of a person only the organisation's directory changes. */
export function syncedAttributesOf(
  member: User,
  organization: CurrentUser["organization"],
): SyncedAttributes {
  return (member.directory_managed && organization?.scim_synced_attributes) || {};
}
