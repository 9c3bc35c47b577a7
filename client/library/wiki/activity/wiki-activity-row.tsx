/*
 * Draws one page of the activity list: a line with its icon, title, badge and age, and below it
 * the page's claims. It keeps no state. A claim's status comes from the overrides first and from
 * the digest second, and a press goes up through `onToggleClaimStatus`. Links lead to the page
 * itself or, with a hash, to one claim in it.
 */
import type { ReactNode } from "react";
import { wikiClaimHref } from "@/client/editor/links/wiki-claim-links";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import {
  claimToggleLabel,
  WikiClaimStatusToggle,
} from "@/client/library/wiki/claims/wiki-claim-status-toggle";
import { WikiClaimText } from "@/client/library/wiki/claims/wiki-claim-text";
import { formatAge } from "./format-age";
import type { ClaimStatuses } from "./use-claim-statuses";
import { claimKey, type WikiActivityEntry, type WikiClaimChip } from "./wiki-activity";

const TOOLTIP_DELAY_MS = 300;

interface WikiActivityRowProps {
  readonly row: WikiActivityEntry;
  readonly pageIcon: ReactNode;
  /** Shown in place of what the wiki's data says. */
  readonly statusOverrides: ClaimStatuses;
  /** The keys of claims whose change is on its way. */
  readonly pendingClaims: ReadonlySet<string>;
  /**
   * Takes the page's id along, because a claim's key is made of the page and the slug together.
   */
  readonly onToggleClaimStatus?: ((pageId: string, chip: WikiClaimChip) => void) | undefined;
}

/** A page that changed lately, with what changed in its claims. Draws an `li`. */
export function WikiActivityRow({
  row: { id, title, activityAt, digestRow },
  pageIcon,
  statusOverrides,
  pendingClaims,
  onToggleClaimStatus,
}: WikiActivityRowProps) {
  // A page known only from the recent pages has no digest row, and so no claims.
  const chips = digestRow?.chips ?? [];
  const hasChips = chips.length > 0;
  // The title's link stretches its `after` box over the nearest `relative` ancestor. Without
  // claims that is the whole row. With claims it has to be the title's line alone, or the box
  // would lie over the claims' own links and buttons.
  return (
    <li className={cn("flex flex-col py-2", !hasChips && "relative hover:bg-accent")}>
      <div className={cn("flex min-w-0 items-center gap-2", hasChips && "relative")}>
        {pageIcon || (
          <IconTile className="size-6 rounded-sm">
            <Icon name="IconFileText" size={14} />
          </IconTile>
        )}
        <AppLink
          unstyled
          to="/m/$canvasId"
          params={{ canvasId: id }}
          data-tab-title={title}
          analyticsId="wiki-recent-activity-page"
          analyticsCategory="wiki"
          // Pressed anywhere on its line; without claims below that is the whole row.
          className="truncate font-medium after:absolute after:inset-0"
        >
          {title}
        </AppLink>
        {digestRow?.new_page && (
          <Badge variant="success" size="sm">
            New
          </Badge>
        )}
        {activityAt && (
          <time dateTime={activityAt} className="ml-auto shrink-0 text-muted-foreground text-xs tabular-nums">
            {formatAge(activityAt)}
          </time>
        )}
      </div>
      {hasChips && (
        <ul className="flex flex-col pt-0.5 pl-8">
          {chips.map((chip) => {
            // Has to be built as in `useClaimStatuses`, or neither overrides nor pending marks are
            // found. Page `memo_1` and slug `half` give `memo_1 half`.
            const key = claimKey(id, chip.slug);
            // The drawn chip carries the overridden status, but `onToggle` passes on the digest's
            // own chip, as the hook looks up the override itself. With `supported` in the digest
            // and an override of `contested`, the button offers to restore the claim and the hook
            // sends `supported`.
            return (
              <ClaimChip
                key={chip.slug}
                pageId={id}
                chip={{ ...chip, status: statusOverrides.get(key) ?? chip.status }}
                isPending={pendingClaims.has(key)}
                onToggle={
                  digestRow?.can_edit && onToggleClaimStatus ? () => onToggleClaimStatus(id, chip) : undefined
                }
              />
            );
          })}
        </ul>
      )}
    </li>
  );
}

interface ClaimChipProps {
  readonly pageId: string;
  readonly chip: WikiClaimChip;
  readonly isPending: boolean;
  /**
   * Undefined where the reader can't edit the page or the panel has no handler; then no button is
   * drawn.
   */
  readonly onToggle: (() => void) | undefined;
}

/**
 * With a fine pointer the button is hidden until hover or focus, except on a contested or pending
 * claim, and with a coarse one it is in view throughout. `pointer-events-none` holds back the
 * pointer but not the keyboard, so the hook's own check for pending claims is still needed.
 * `isPending || undefined` leaves `aria-busy` out instead of writing `false`.
 */
function ClaimChip({ pageId, chip: { slug, text, status }, isPending, onToggle }: ClaimChipProps) {
  return (
    <li aria-busy={isPending || undefined} className="group/chip flex min-h-6 min-w-0 items-center gap-2">
      <AppLink
        unstyled
        to="/m/$canvasId"
        params={{ canvasId: pageId }}
        hash={wikiClaimHref(slug)}
        analyticsId="wiki-recent-activity-claim"
        analyticsCategory="wiki"
        className="wrap-anywhere my-0.5 line-clamp-3 min-w-0 flex-1 text-secondary-foreground text-xs hover:text-foreground"
      >
        <WikiClaimText status={status} text={text} />
      </AppLink>
      {onToggle && (
        <Tooltip content={claimToggleLabel(status)} side="left" delay={TOOLTIP_DELAY_MS}>
          <WikiClaimStatusToggle
            iconOnly
            status={status}
            onToggle={onToggle}
            analyticsId="wiki-recent-activity-toggle-claim-status"
            className={cn(
              "-mr-1.5 self-start",
              status !== "contested" &&
                !isPending &&
                "not-pointer-coarse:opacity-0 focus-visible:opacity-100 group-hover/chip:opacity-100",
              isPending && "pointer-events-none opacity-50",
            )}
          />
        </Tooltip>
      )}
    </li>
  );
}
