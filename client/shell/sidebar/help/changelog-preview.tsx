/*
 * Lists the latest changelog entries as menu items along a timeline, closed by an item for the
 * full changelog. Whether an entry is marked as new depends on the date the caller passes in, not
 * on what is stored by now. Every item opens the same changelog dialog, whichever entry was
 * clicked.
 */
import { Icon } from "@/client/kit/icons/icon";
import {
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
} from "@/client/kit/menus/dropdown-menu-items";
import { getChangelogPreviewEntries } from "@/client/shell/changelog/changelog";
import { useOpenChangelogDialog } from "@/client/shell/changelog/changelog-dialog-provider";
import { isChangelogEntryNew } from "@/client/shell/changelog/parse-changelog";
import { ChangelogTimelineDot } from "./changelog-marks";
import { CHANGELOG_PREVIEW_COUNT } from "./use-changelog-preview-tracking";

/**
 * A date without a time is parsed as midnight UTC. Formatted in a zone west of that, March 5 would
 * come out as March 4, so the zone is fixed while the language stays the reader's.
 */
const DATE_FORMAT = new Intl.DateTimeFormat(undefined, { month: "short", day: "numeric", timeZone: "UTC" });

/**
 * Needs a date that can be parsed, since format throws a RangeError on an invalid one.
 */
function formatChangelogPreviewDate(date: string): string {
  return DATE_FORMAT.format(new Date(date));
}

/** The latest news at the end of the help menu. */
export function ChangelogPreview({ lastViewedDate }: { readonly lastViewedDate: string | null }) {
  const openChangelogDialog = useOpenChangelogDialog();
  return (
    <DropdownMenuGroup aria-label="Recent changelog entries">
      <DropdownMenuLabel>What's new</DropdownMenuLabel>
      {getChangelogPreviewEntries(CHANGELOG_PREVIEW_COUNT).map((entry) => {
        // Also repeated in words for screen readers, because the coloured dot is hidden from them.
        const isNew = isChangelogEntryNew(entry, lastViewedDate);
        return (
          <DropdownMenuItem
            key={`${entry.date} ${entry.title}`}
            analyticsId="sidebar-help-changelog-entry"
            analyticsCategory="sidebar"
            onClick={openChangelogDialog}
          >
            <ChangelogTimelineDot hasNext isNew={isNew} />
            <span className="min-w-0 flex-1 truncate">
              {entry.title}
              {isNew && <span className="sr-only"> (new)</span>}
            </span>
            <time dateTime={entry.date} className="text-muted-foreground text-xs tabular-nums">
              {formatChangelogPreviewDate(entry.date)}
            </time>
          </DropdownMenuItem>
        );
      })}
      <DropdownMenuItem
        analyticsId="sidebar-help-whats-new"
        analyticsCategory="sidebar"
        onClick={openChangelogDialog}
      >
        <ChangelogTimelineDot />
        Full changelog
        <Icon name="IconArrowRight" size={12} className="ms-auto opacity-50" />
      </DropdownMenuItem>
    </DropdownMenuGroup>
  );
}
