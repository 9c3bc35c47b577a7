/*
 * Draws a row for each entry of an audience and joins it with what the access review says of the
 * same entry, so that a row can warn of narrower access. It holds no state: removing hands the
 * entry back to the caller.
 */
import type { ListingAccessReview } from "@/api/types";
import { isNarrower } from "@/client/things/publication/access/access-impact";
import { NarrowerAccessWarning } from "@/client/things/publication/access/narrower-access-warning";
import { GrantRowList } from "@/client/things/sharing/grants/grant-row";
import { audienceEntryKey, type ListingAudienceEntry } from "./audience";
import { AdminsAudienceRow, GroupAudienceRow, UserAudienceRow } from "./audience-entry-row";

interface AudienceRowsProps {
  readonly entries: readonly ListingAudienceEntry[];
  readonly access: ListingAccessReview | undefined;
  readonly onRemove: (entry: ListingAudienceEntry) => void;
}

/** Those to whom a listing is offered by name. */
export function AudienceRows({ entries, access, onRemove }: AudienceRowsProps) {
  return (
    <GrantRowList aria-label="Audience">
      {entries.map((entry) => {
        const key = audienceEntryKey(entry);
        // Compared by key, since the review comes from the service with objects of its own. An
        // entry that was just added has no match until the next answer, and its row shows no
        // warning until then.
        const review = access?.entries.find(({ audience }) => audienceEntryKey(audience) === key);
        const row = {
          warning: review && isNarrower(review) && <NarrowerAccessWarning entry={review} />,
          onRemove: () => onRemove(entry),
        };
        if (entry.grantee_user_id)
          return <UserAudienceRow key={key} {...row} userId={entry.grantee_user_id} />;
        if (entry.grantee_group_id) {
          return <GroupAudienceRow key={key} {...row} groupId={entry.grantee_group_id} />;
        }
        // Whatever has neither id ends up here, so an entry for the whole organisation must not be
        // passed in. toAudienceDraft takes it out of the entries beforehand.
        return <AdminsAudienceRow key={key} {...row} />;
      })}
    </GrantRowList>
  );
}
