import type { ReactNode } from "react";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

/** Below it there is only the noise of the room. */
const QUIET_LEVEL = 0.08;
const HIGHEST_BAR_PX = 10;
const LOWEST_BAR_PX = 2;

interface RecordingRowProps extends AnalyticsProps {
  /** Levels from 0 to 1, the newest last. */
  readonly waveform: readonly number[];
  readonly elapsedSeconds: number;
  readonly onFinish: () => void;
  /** What else can be done with the recording. */
  readonly children: ReactNode;
}

/** Shows that a comment is being spoken, and ends it. */
export function RecordingRow({
  waveform,
  elapsedSeconds,
  onFinish,
  children,
  ...analytics
}: RecordingRowProps) {
  const minutes = Math.floor(elapsedSeconds / 60);
  const seconds = String(elapsedSeconds % 60).padStart(2, "0");
  return (
    <div className="flex h-6 min-w-0 items-center gap-1.5">
      <span aria-hidden className="flex h-2.5 min-w-0 items-center gap-px overflow-hidden text-icon-stroke">
        {waveform.map((level, index) => (
          <span
            // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place.
            key={index}
            className={cn("w-px bg-current", level <= QUIET_LEVEL && index % 2 > 0 && "opacity-0")}
            style={{ height: barHeight(level) }}
          />
        ))}
      </span>
      <span
        role="timer"
        aria-label="Dictating"
        className="shrink-0 text-muted-foreground text-xs tabular-nums"
      >
        {minutes}:{seconds}
      </span>
      <IconButton label="Finish dictation" side="top" size="iconXs" {...analytics} onClick={onFinish}>
        <Icon name="IconStop" size={14} />
      </IconButton>
      {children}
    </div>
  );
}

/** Where nothing is heard, a dashed line runs along the middle. */
function barHeight(level: number): number {
  return level > QUIET_LEVEL ? Math.max(LOWEST_BAR_PX, Math.round(level * HIGHEST_BAR_PX)) : 1;
}
