/*
 * Shows a box about people whose own access is narrower than a listing's automation needs.
 * narrowerEntries picks them from the access data, impactTexts words the title and text for them,
 * and the component lists them under that text. It draws nothing when impactTexts has nothing to
 * say.
 */
import type { ReactNode } from "react";
import type { ListingAccessReview } from "@/api/types";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Icon } from "@/client/kit/icons/icon";
import { audienceEntryKey, type ListingAudienceEntry } from "@/client/things/publication/audience/audience";
import { impactTexts, narrowerEntries } from "./access-impact";

interface AccessImpactSectionProps {
  readonly access: ListingAccessReview;
  /**
   * Turns the message round: true tells who gains access through the listing, false for whom the
   * automation may not work.
   */
  readonly grantsUserAccess: boolean;
  /**
   * Leaves the naming of an audience to the caller, so nothing is looked up here.
   */
  readonly renderAudience: (entry: ListingAudienceEntry) => ReactNode;
}

/** Tells who gains access by a listing, or for whom it may not work. */
export function AccessImpactSection({ access, grantsUserAccess, renderAudience }: AccessImpactSectionProps) {
  const narrower = narrowerEntries(access);
  const texts = impactTexts(narrower, grantsUserAccess);
  if (!texts) return null;
  // Only a grant that really widens somebody's access is a warning. A grant without effect and a
  // mere notice of narrower access are both notes.
  const isWarning = grantsUserAccess && narrower.length > 0;
  // The count, such as "(2 of 5)", is left out for a single user and for the owner, where it would
  // say nothing about a group.
  return (
    <Alert variant={isWarning ? "warning" : "note"} aria-label="Access impact">
      <Icon name={isWarning ? "IconTriangleExclamation" : "IconCircleInfo"} />
      <AlertTitle className="line-clamp-none">{texts.title}</AlertTitle>
      <AlertDescription>
        <p>{texts.text}</p>
        {narrower.length > 0 && (
          <ul className="list-disc pl-4">
            {narrower.map(({ audience, isOwner, member_count, narrower_member_count, narrower_access }) => (
              <li key={audienceEntryKey(audience)}>
                <strong className="font-medium">{renderAudience(audience)}</strong>
                {isOwner && " (listing owner)"}
                {!isOwner &&
                  audience.grantee_type !== "user" &&
                  ` (${narrower_member_count} of ${member_count})`}
                {narrower_access && `: ${narrower_access}`}
              </li>
            ))}
          </ul>
        )}
        {grantsUserAccess && access.is_unrestricted && (
          <p className="font-semibold">
            This automation is unrestricted, so approving gives these installers full access to every system
            it does not restrict.
          </p>
        )}
      </AlertDescription>
    </Alert>
  );
}
