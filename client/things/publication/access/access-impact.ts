/*
 * Works out whom an access difference concerns and puts it into words. narrowerEntries joins
 * audience and owner into one list of those with narrower access, and impactTexts chooses its
 * wording by that list and by whether the listing grants access.
 */
import type { AccessImpactEntry, ListingAccessReview } from "@/api/types";
import { audienceEntryKey } from "@/client/things/publication/audience/audience";

interface NarrowerEntry extends AccessImpactEntry {
  readonly isOwner: boolean;
}

/** Those who may do less than the automation needs: the audience in its order, then the listing's owner. */
export function narrowerEntries({ entries, owner }: ListingAccessReview): NarrowerEntry[] {
  // An owner who is also an audience entry of their own is taken out there, so they are listed
  // once, at the end and marked as the owner.
  const ownerKey = owner && audienceEntryKey(owner.audience);
  // The last filter runs over the joined list, so an owner with no narrower access drops out as
  // well.
  return [
    ...entries
      .filter(({ audience }) => audienceEntryKey(audience) !== ownerKey)
      .map((entry) => ({ ...entry, isOwner: false })),
    ...(owner ? [{ ...owner, isOwner: true }] : []),
  ].filter(isNarrower);
}

/**
 * One member is enough: 1 of 50 makes the whole entry narrower, and 0 leaves it out.
 */
export function isNarrower({ narrower_member_count }: AccessImpactEntry): boolean {
  return narrower_member_count > 0;
}

interface ImpactTexts {
  readonly title: string;
  readonly text: string;
}

/** What a listing means for those with narrower access; nothing where there is nothing to tell. */
export function impactTexts(
  narrower: readonly NarrowerEntry[],
  grantsUserAccess: boolean,
): ImpactTexts | undefined {
  // Also true for an empty list, so each use below has to come after the case of nobody being
  // narrower is dealt with.
  const isOnlyOwner = narrower.every(({ isOwner }) => isOwner);
  if (grantsUserAccess && narrower.length === 0) {
    return {
      title: "This grant has no effect right now",
      text: "No one currently gains access from this grant. Every member and the listing owner already have the access this automation needs.",
    };
  }
  // Somebody is narrower from here on. The owner alone gives "The listing owner gains"; one
  // audience entry more gives "These people gain".
  if (grantsUserAccess) {
    const who = isOnlyOwner ? "The listing owner gains" : "These people gain";
    return {
      title: "Approving gives broader access",
      text: `${who} access through this listing that their own restrictions do not allow.`,
    };
  }
  // Without a grant and with nobody narrower the caller gets nothing, and draws no box.
  if (narrower.length === 0) return undefined;
  const whom = isOnlyOwner ? "the listing owner" : "these people";
  return {
    title: isOnlyOwner ? "The listing owner has narrower access" : "Some of the audience has narrower access",
    text: `The automation may not work as expected for ${whom}, because the listing does not grant access beyond their own restrictions.`,
  };
}
