/*
 * Draws a bar that names the version being viewed and the current one, with a button back to the
 * current version and, where a handler is given, one to restore the viewed version. It keeps no
 * state: both clicks go to the parent, which decides what is shown next.
 */
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

interface HistoricalVersionBannerProps {
  readonly version: number;
  readonly currentVersion: number;
  readonly onViewCurrent: () => void;
  /** Absent for those who may only read. */
  readonly onRestore: (() => void) | undefined;
}

/** Tells that an older version of a file is looked at, and leads back. */
export function HistoricalVersionBanner({
  version,
  currentVersion,
  onViewCurrent,
  onRestore,
}: HistoricalVersionBannerProps) {
  // The message is a status region of its own, so assistive technology can announce it without the
  // buttons. In narrow windows the texts give way one by one: below the md width the current
  // version is dropped, below sm the read-only note as well. The number of the viewed version
  // stays.
  return (
    <div className="flex min-h-11 shrink-0 flex-wrap items-center gap-x-4 gap-y-1 border-border border-b bg-elevation-2 px-3 py-1.5 text-sm">
      <div
        role="status"
        aria-label={`Viewing historical file version ${version}`}
        className="flex min-w-0 flex-[1_1_10rem] items-center gap-2 whitespace-nowrap"
      >
        <Icon name="IconHistory" className="shrink-0 text-icon-stroke" />
        <span className="font-medium">Viewing version {version}</span>
        <span className="truncate text-muted-foreground max-sm:hidden">Historical file · Read-only</span>
        <span className="truncate text-muted-foreground max-md:hidden">
          Current is version {currentVersion}
        </span>
      </div>
      <div className="flex items-center gap-2 max-sm:-ml-2">
        <Button
          variant="ghost"
          size="compact"
          analyticsId="view-current-canvas-attachment-version"
          analyticsCategory="canvas-attachment-version-history"
          onClick={onViewCurrent}
        >
          View current version
        </Button>
        {onRestore && (
          <Button
            variant="primary"
            size="compact"
            analyticsId="restore-previewed-canvas-attachment-version"
            analyticsCategory="canvas-attachment-version-history"
            onClick={onRestore}
          >
            Restore this version
          </Button>
        )}
      </div>
    </div>
  );
}
