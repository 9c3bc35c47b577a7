/*
 * Lists the loaded versions as rows, with the control for further pages below them. Selection and
 * actions belong to the parent; the rows get the clock and their callbacks from here. For the
 * keyboard the list is a single tab stop, within which the arrow keys move the focus without
 * selecting.
 */
import type { KeyboardEvent } from "react";
import type { CanvasHistoryEntry } from "@/api/types";
import { useNowMs } from "@/client/chat/activity/use-now-ms";
import { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";
import { MINUTE_MS } from "@/shared/durations";
import { MoreVersions } from "./more-versions";
import type { useCanvasHistory } from "./use-canvas-history";
import { VersionRow } from "./version-row";

/**
 * The rows' labels depend on the current time and are renewed once a minute.
 */
const CLOCK_STEP_MS = MINUTE_MS;
const ARROWS: Readonly<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

interface VersionListProps {
  readonly history: ReturnType<typeof useCanvasHistory>;
  readonly versions: readonly CanvasHistoryEntry[];
  readonly selectedVersion: CanvasHistoryEntry | null;
  readonly canRestore: boolean;
  readonly onSelect: (version: CanvasHistoryEntry) => void;
  readonly onRestore: (() => void) | undefined;
  readonly onDelete: ((version: CanvasHistoryEntry) => void) | undefined;
}

export function VersionList({
  history,
  versions,
  selectedVersion,
  canRestore,
  onSelect,
  onRestore,
  onDelete,
}: VersionListProps) {
  const nowMs = useNowMs(true, CLOCK_STEP_MS);
  const use24HourClock = useUses24HourClock();
  // With nothing selected the first row takes the tab stop, as otherwise Tab would skip the
  // versions.
  const tabStop = selectedVersion ?? versions[0];
  return (
    <div className="min-h-0 flex-1 overflow-y-auto p-2">
      <ol aria-label="Versions" className="flex flex-col" onKeyDown={moveFocus}>
        {versions.map((version) => (
          <VersionRow
            key={version.id}
            version={version}
            isSelected={version === selectedVersion}
            isTabStop={version === tabStop}
            nowMs={nowMs}
            use24HourClock={use24HourClock}
            onSelect={() => onSelect(version)}
            canRestore={canRestore}
            onRestore={onRestore}
            onDelete={onDelete && (() => onDelete(version))}
          />
        ))}
      </ol>
      <MoreVersions history={history} />
    </div>
  );
}

/** Moves the focus from one version to the next by arrow keys. */
function moveFocus(event: KeyboardEvent<HTMLElement>): void {
  const step = ARROWS[event.key];
  // React passes events up the component tree, even from a menu that is drawn elsewhere in the
  // page.
  const row = (event.target as HTMLElement).closest("li");
  // Keys in a version's menu come here, too.
  if (!step || !row || !event.currentTarget.contains(row)) return;
  // Null at either end of the list: the focus then stays, and the key still doesn't scroll.
  const next = step > 0 ? row.nextElementSibling : row.previousElementSibling;
  event.preventDefault();
  // The row's own button comes before its menu's trigger, so it is the first one found.
  next?.querySelector("button")?.focus();
}
