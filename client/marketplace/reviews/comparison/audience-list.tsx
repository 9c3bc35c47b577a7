/*
 * Lists an audience by name, with the markers of a comparison if there is one. User ids are
 * gathered from the entries and looked up together, whereas a group's name is queried by the row
 * that shows it. Entries whose name isn't there fall back to their id.
 */
import { useQuery } from "@tanstack/react-query";
import type { User } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { personName } from "@/client/marketplace/reviews/publication/publication-texts";
import { audienceEntryKey, type ListingAudienceEntry } from "@/client/things/publication/audience/audience";
import { groupQueryOptions } from "@/client/things/publication/audience/use-audience-names";
import type { AudienceDiffEntry } from "@/client/things/publication/diff/audience/diff-audience";
import { DiffMarker } from "@/client/things/publication/diff/diff-marker";

interface AudienceListProps {
  readonly audience: readonly ListingAudienceEntry[];
  /** What is marked in it, beside another one. */
  readonly diff?: readonly AudienceDiffEntry[] | undefined;
}

/** Those to whom a listing is offered. */
export function AudienceList({ audience, diff }: AudienceListProps) {
  const { usersById } = useUsersByIds(audienceUserIds(audience));
  // A diff replaces the audience as the source of rows, since its entries carry their markers.
  // Without one, the same row shape is made with no marker.
  const rows = diff ?? audience.map((entry) => ({ entry, marker: undefined }));
  if (rows.length === 0) return <p className="text-secondary-foreground">No audience</p>;
  return (
    <ul className="flex list-disc flex-col gap-1 pl-4">
      {rows.map(({ entry, marker }) => (
        <li key={audienceEntryKey(entry)}>
          <DiffMarker marker={marker}>
            <AudienceEntryName entry={entry} usersById={usersById} />
          </DiffMarker>
        </li>
      ))}
    </ul>
  );
}

export function audienceUserIds(audience: readonly ListingAudienceEntry[]): string[] {
  // An entry without a user id yields an empty array, which flatMap drops: a user "u1" and a group
  // give just ["u1"].
  return audience.flatMap(({ grantee_user_id }) => grantee_user_id ?? []);
}

interface AudienceEntryNameProps {
  readonly entry: ListingAudienceEntry;
  readonly usersById: ReadonlyMap<string, User>;
}

/**
 * A user or group entry that lacks its id falls through to the last line.
 */
export function AudienceEntryName({ entry, usersById }: AudienceEntryNameProps) {
  const { grantee_type, grantee_user_id, grantee_group_id } = entry;
  if (grantee_type === "organization") return "Everyone in the organization";
  if (grantee_type === "admins") return "Organization admins";
  if (grantee_type === "user" && grantee_user_id) {
    return personName(usersById.get(grantee_user_id)) ?? `User ${grantee_user_id}`;
  }
  if (grantee_type === "group" && grantee_group_id) return <GroupName groupId={grantee_group_id} />;
  return "Unknown audience";
}

/**
 * A component of its own, so that the query hook runs just for group entries and not conditionally
 * within AudienceEntryName.
 */
function GroupName({ groupId }: { readonly groupId: string }) {
  // There is no data while the query loads or after it failed, so the id stands in for the name.
  return useQuery(groupQueryOptions(groupId)).data?.data.name ?? `Group ${groupId}`;
}
