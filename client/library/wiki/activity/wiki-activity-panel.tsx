/*
 * Merges the digest and the recent pages into one list and draws it as a section with a header and
 * a row for each page. `useClaimStatuses` sits between the list and the rows: they draw its
 * overrides and pending keys and hand presses back to its toggle, while the header shows its
 * count. The section has two forms, one that scrolls and one whose pages can be folded away.
 */
import type { ReactNode } from "react";
import type { WikiDigest, WikiPageSummary } from "@/api/types";
import { CardList } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { FadeScroll } from "@/client/kit/panels/fade-scroll";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { WikiSectionHeader } from "@/client/library/wiki/blocks/wiki-section-header";
import { useClaimStatuses } from "./use-claim-statuses";
import type { UpdateClaimStatus } from "./use-update-claim-status";
import { mergeWikiActivity } from "./wiki-activity";
import { WikiActivityRow } from "./wiki-activity-row";

interface WikiActivityPanelProps {
  readonly digest: WikiDigest | null | undefined;
  readonly recentPages?: readonly WikiPageSummary[];
  readonly renderPageIcon?: (pageId: string) => ReactNode;
  /** Without it claims are only there to read. */
  readonly onUpdateClaimStatus?: UpdateClaimStatus | undefined;
  /**
   * Has no effect with `scrollable`, which shows the pages in any case.
   */
  readonly expanded?: boolean;
  /** Adds the button that hides the pages, where the panel stands above other things. */
  readonly onToggleExpanded?: () => void;
  /** Fills the height that it is given; `children` follow the pages and scroll with them. */
  readonly scrollable?: boolean;
  /**
   * Not drawn unless `scrollable` is set.
   */
  readonly children?: ReactNode;
  readonly className?: string;
}

/** The pages of a wiki that changed lately, with the claims that did. Draws a `section`. */
export function WikiActivityPanel({
  digest,
  recentPages,
  renderPageIcon,
  onUpdateClaimStatus,
  expanded = true,
  onToggleExpanded,
  scrollable = false,
  children,
  className,
}: WikiActivityPanelProps) {
  const entries = mergeWikiActivity(digest, recentPages);
  // The rest, `statusOverrides` and `pendingClaims`, goes to every row as it is. `toggle` is
  // undefined without `onUpdateClaimStatus`, which leaves the rows without buttons. The call
  // stands before the early return because hooks must run in each render.
  const { contestedCount, toggle, ...statuses } = useClaimStatuses(entries, onUpdateClaimStatus);
  // With no pages to list, the scrolling form still has its `children` to draw.
  if (entries.length === 0 && !scrollable) return null;

  // The comparison matters: a bare `entries.length &&` would draw a 0 for an empty list.
  const header = entries.length > 0 && (
    <WikiSectionHeader icon="IconClock" title="Recently updated" count={String(entries.length)}>
      {contestedCount > 0 && (
        <span className="text-muted-foreground text-xs">{contestedCount} contested</span>
      )}
      {onToggleExpanded && !scrollable && <ExpandButton isExpanded={expanded} onToggle={onToggleExpanded} />}
    </WikiSectionHeader>
  );
  const pages = entries.length > 0 && (
    <CardList render={<ul />}>
      {entries.map((entry) => (
        <WikiActivityRow
          key={entry.id}
          row={entry}
          pageIcon={renderPageIcon?.(entry.id)}
          {...statuses}
          onToggleClaimStatus={toggle}
        />
      ))}
    </CardList>
  );
  // Folding takes away the rows but not the header, so the number of contested claims stays in
  // view. Overrides and pending keys are held by this component and outlast the rows.
  return (
    <section
      aria-label="Recently updated"
      className={cn("flex min-w-0 flex-col gap-2", scrollable && "min-h-0 flex-1", className)}
    >
      {header}
      {scrollable ? (
        <FadeScroll
          fadeDistance="md"
          className="-mx-4.5 flex min-h-0 flex-1 flex-col gap-8 px-4.5 pb-5 *:shrink-0"
        >
          {pages}
          {children}
        </FadeScroll>
      ) : (
        expanded && pages
      )}
    </section>
  );
}

interface ExpandButtonProps {
  readonly isExpanded: boolean;
  readonly onToggle: () => void;
}

/**
 * Keeps no state, so the caller's `onToggle` has to change `expanded`. The label is the same both
 * ways and `aria-expanded` tells the states apart, while the tooltip and the chevron follow the
 * state.
 */
function ExpandButton({ isExpanded, onToggle }: ExpandButtonProps) {
  return (
    <Tooltip content={isExpanded ? "Hide activity panel" : "Show activity panel"}>
      <Button
        variant="ghost"
        size="iconCompact"
        aria-label="Toggle activity panel"
        aria-expanded={isExpanded}
        onClick={onToggle}
        analyticsId="wiki-recent-activity-toggle-pane"
        analyticsCategory="wiki"
      >
        <Icon name={isExpanded ? "IconChevronTop" : "IconChevronBottom"} className="text-icon-stroke" />
      </Button>
    </Tooltip>
  );
}
