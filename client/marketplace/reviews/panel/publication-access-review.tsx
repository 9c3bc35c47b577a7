/*
 * Adds names to the access review: it collects the user ids from the audiences, looks them up
 * together, and gives the section a function that draws an entry with its name.
 */
import type { ListingAccessReview } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { AudienceEntryName, audienceUserIds } from "@/client/marketplace/reviews/comparison/audience-list";
import { AccessImpactSection } from "@/client/things/publication/access/access-impact-section";

interface PublicationAccessReviewProps {
  readonly access: ListingAccessReview;
  readonly grantsUserAccess: boolean;
}

/** Who gains access by an approval, or for whom the listing may not work. */
export function PublicationAccessReview({ access, grantsUserAccess }: PublicationAccessReviewProps) {
  // The owner is optional and kept apart from the entries, but needs a name too. Entries a and b
  // with owner o give a, b, o in a new array, so `access` stays unchanged.
  const reviewed = access.owner ? [...access.entries, access.owner] : access.entries;
  const { usersById } = useUsersByIds(audienceUserIds(reviewed.map(({ audience }) => audience)));
  return (
    <AccessImpactSection
      access={access}
      grantsUserAccess={grantsUserAccess}
      renderAudience={(entry) => <AudienceEntryName entry={entry} usersById={usersById} />}
    />
  );
}
