/*
 * Draws one wiki page as a list item: a link to the page, and below it a link for each of the
 * claims it is given. Both kinds of link go to the same canvas route; a claim's link adds a hash
 * made from its slug, which tells the page's view which claim to show. The component holds no
 * state and reports each followed link through `onFollow`.
 */
import type { WikiClaimReference } from "@/api/types";
import { wikiClaimHref } from "@/client/editor/links/wiki-claim-links";
import { AppLink } from "@/client/kit/basics/app-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { WikiClaimText } from "@/client/library/wiki/claims/wiki-claim-text";

export interface ReferencePage {
  readonly id: string;
  /**
   * May be empty; the link then reads "Untitled".
   */
  readonly title: string;
  /**
   * Just the fields that are drawn. The slug is also the React key, so it has to be unique within
   * the page.
   */
  readonly claims: readonly Pick<WikiClaimReference, "claim_slug" | "claim_text" | "claim_status">[];
}

interface WikiClaimReferencePageProps {
  readonly page: ReferencePage;
  /**
   * Runs on a click on the page's link or on a claim's, so that whoever draws the list can close
   * what surrounds it.
   */
  readonly onFollow: () => void;
}

/**
 * Shared by both kinds of link; each adds its own gap and text style through `cn`.
 */
const LINK = "flex min-w-0 rounded-md px-2 py-1 outline-none hover:bg-accent focus-visible:bg-accent";

/** A page of the wiki with those of its claims that cite a canvas. Draws an `li`. */
export function WikiClaimReferencePage({
  page: { id, title, claims },
  onFollow,
}: WikiClaimReferencePageProps) {
  return (
    <li className="p-1.5">
      <AppLink
        unstyled
        to="/m/$canvasId"
        params={{ canvasId: id }}
        onClick={onFollow}
        analyticsId="wiki-claim-reference-page"
        analyticsCategory="canvas-topbar"
        className={cn(LINK, "items-center gap-2 font-medium")}
      >
        <Icon name="IconBooks" className="shrink-0 text-icon-stroke" />
        <span className="truncate">{title || "Untitled"}</span>
        <Icon name="IconChevronRight" size={12} className="ml-auto shrink-0 text-icon-stroke" />
      </AppLink>
      <ul>
        {claims.map(({ claim_slug, claim_text, claim_status }) => (
          <li key={claim_slug}>
            <AppLink
              unstyled
              to="/m/$canvasId"
              params={{ canvasId: id }}
              hash={wikiClaimHref(claim_slug)}
              onClick={onFollow}
              analyticsId="wiki-claim-reference"
              analyticsCategory="canvas-topbar"
              className={cn(LINK, "gap-2 text-secondary-foreground text-xs")}
            >
              <span aria-hidden className="w-4 shrink-0 text-center text-muted-foreground">
                •
              </span>
              <WikiClaimText
                status={claim_status}
                text={claim_text}
                className="wrap-anywhere line-clamp-3 min-w-0"
              />
            </AppLink>
          </li>
        ))}
      </ul>
    </li>
  );
}
