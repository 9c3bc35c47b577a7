/*
 * Loads the users named in a listing's audiences, then lets AccessImpactSection lay out the access
 * review with those names filled in.
 */
import type { ListingAccessReview } from "@/api/types";
import { useUsersByIds } from "@/client/core/queries/users";
import { AccessImpactSection } from "@/client/skills/marketplace/publishing/access/access-impact-section";
import { AudienceEntryName, audienceUserIds } from "../comparison/audience-list";

interface PublicationAccessReviewProps {
  readonly access: ListingAccessReview;
  readonly grantsUserAccess: boolean;
}

/** Who gains access by an approval, or for whom the listing may not work. */
export function PublicationAccessReview({ access, grantsUserAccess }: PublicationAccessReviewProps) {
  // The owner is added only so that their name is looked up in the same request; the section below
  // gets the access review unchanged.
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
