import { useEffect, useRef } from "react";
import { useTheme } from "@/client/core/theme/theme";
import { drawLiveLevels } from "./draw-live-levels";
import type { LevelShape } from "./level-drawing";

interface AudioLevelVisualizerProps {
  readonly disabled?: boolean;
  readonly barsCount?: number;
  /** Whether what was heard scrolls by, or swells from the middle. */
  readonly shape?: LevelShape;
}

/** Shows how loud it is on this machine while it records. Fills the element around it. */
export function AudioLevelVisualizer({
  disabled = false,
  barsCount = 12,
  shape = "scroll",
}: AudioLevelVisualizerProps) {
  return disabled ? <RestingLevels /> : <LiveLevels barsCount={barsCount} shape={shape} />;
}

function LiveLevels({ barsCount, shape }: { readonly barsCount: number; readonly shape: LevelShape }) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { value: theme } = useTheme();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are the theme's.
  useEffect(
    () => (canvas.current ? drawLiveLevels(canvas.current, shape, barsCount) : undefined),
    [shape, barsCount, theme],
  );
  return <canvas ref={canvas} aria-hidden className="block size-full" />;
}

const RESTING_HEIGHTS_PX = [6, 9, 12, 18, 12, 9, 6, 3, 6, 8, 10, 14];
const RESTING_PITCH_PX = 4;
const RESTING_BAR_PX = 2;
const RESTING_FRAME_PX = 18;

function RestingLevels() {
  const width = RESTING_PITCH_PX * (RESTING_HEIGHTS_PX.length - 1) + RESTING_BAR_PX;
  return (
    <svg width={width} height={RESTING_FRAME_PX} aria-hidden className="fill-border-strong">
      {RESTING_HEIGHTS_PX.map((height, bar) => (
        <rect
          // biome-ignore lint/suspicious/noArrayIndexKey: the picture never changes.
          key={bar}
          x={bar * RESTING_PITCH_PX}
          y={(RESTING_FRAME_PX - height) / 2}
          width={RESTING_BAR_PX}
          height={height}
          rx={RESTING_BAR_PX / 2}
        />
      ))}
    </svg>
  );
}
