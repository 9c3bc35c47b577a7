import { AudioLevelVisualizer } from "@/client/meetings/levels/audio-level-visualizer";
import type { LevelShape } from "@/client/meetings/levels/level-drawing";
import { SoundWaveBars } from "@/client/meetings/levels/sound-wave-bars";

interface RecordingBarsIndicatorProps {
  readonly barsCount: number;
  /** This machine knows how loud it is only where it records itself. */
  readonly isHere?: boolean;
  readonly shape?: LevelShape;
}

/** Says that somebody records. Fills the element around it. */
export function RecordingBarsIndicator({ barsCount, isHere = true, shape }: RecordingBarsIndicatorProps) {
  return isHere ? (
    <AudioLevelVisualizer barsCount={barsCount} shape={shape} />
  ) : (
    <SoundWaveBars barsCount={barsCount} />
  );
}
