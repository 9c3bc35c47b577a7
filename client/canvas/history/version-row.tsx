/*
 * Draws one version as a button with a label and, below it, its number and time. The selected row
 * also carries the menu, which lies over the button's right edge as a sibling, since a button
 * can't contain another.
 */
import { DateTime } from "luxon";
import type { CanvasHistoryEntry } from "@/api/types";
import { getVersionLabel, labelledVersion } from "@/client/core/canvas/version-label";
import { formatFullDateTime } from "@/client/core/format/format-dates";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { VersionMenu, type VersionMenuProps } from "./version-menu";

/**
 * The menu wants just the version's number and the row needs the whole entry, so that one property
 * is replaced and the others are passed through.
 */
interface VersionRowProps extends Omit<VersionMenuProps, "version"> {
  readonly version: CanvasHistoryEntry;
  /**
   * Also decides whether the menu exists, and whether the text leaves room for it on the right.
   */
  readonly isSelected: boolean;
  /** Whether the Tab key stops at this row: it does at one of them, and the arrow keys lead to the others. */
  readonly isTabStop: boolean;
  /**
   * Handed down from the list, so that all rows reckon with the same moment.
   */
  readonly nowMs: number;
  readonly use24HourClock: boolean;
  readonly onSelect: () => void;
}

/** A version in the list: who wrote it, and when. */
export function VersionRow({
  version,
  isSelected,
  isTabStop,
  nowMs,
  use24HourClock,
  onSelect,
  ...menu
}: VersionRowProps) {
  const time = formatFullDateTime(DateTime.fromISO(version.modified_at), use24HourClock);
  // For other rows aria-current becomes undefined, which leaves the attribute out instead of
  // writing "false".
  return (
    <li className="relative">
      <Button
        variant="base"
        size="fitContent"
        aria-current={isSelected || undefined}
        tabIndex={isTabStop ? 0 : -1}
        analyticsId="select-version"
        analyticsCategory="version-history"
        className={cn(
          "h-12 w-full flex-col items-start justify-center gap-0.5 px-3 -outline-offset-2 hover:bg-accent active:scale-100",
          isSelected && "bg-accent-strong pr-10 hover:bg-accent-strong",
        )}
        onClick={onSelect}
      >
        <span className={cn("posthog-sensitive max-w-full truncate text-sm", isSelected && "font-medium")}>
          {getVersionLabel(labelledVersion(version), nowMs)}
        </span>
        <span className="text-secondary-foreground text-xs tabular-nums">
          v{version.version} • <time dateTime={version.modified_at}>{time}</time>
        </span>
      </Button>
      {isSelected && <VersionMenu {...menu} version={version.version} />}
    </li>
  );
}
