import type { ReactNode } from "react";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { AudioLevelVisualizer } from "@/client/meetings/levels/audio-level-visualizer";
import { SoundWaveBars } from "@/client/meetings/levels/sound-wave-bars";
import { env } from "@/shared/env/page-env";

const BARS = 3;

interface RecordingIndicatorProps {
  readonly isRecording: boolean;
  readonly isConnectionUnstable: boolean;
  /** Stands over the bars. */
  readonly children?: ReactNode;
}

/** What the pill shows at rest. Under the pointer the bars make way for what stands over them. */
export function RecordingIndicator({ isRecording, isConnectionUnstable, children }: RecordingIndicatorProps) {
  return (
    <>
      {/* Two clients side by side are told apart by it. */}
      <LogoMark className={cn("size-3.5 shrink-0", env.PROD ? "text-foreground" : "text-link")} />
      <span className="pointer-events-none relative h-3.25 w-3 shrink-0">
        {isRecording ? (
          <span className="block size-full transition-[opacity,scale] group-hover:scale-40 group-hover:opacity-0">
            <AudioLevelVisualizer barsCount={BARS} shape="bloom" />
          </span>
        ) : (
          <SoundWaveBars barsCount={BARS} disabled className="w-full justify-center" />
        )}
        {isRecording && isConnectionUnstable && (
          <span
            role="status"
            aria-label="Transcription connection unstable. Reconnecting."
            className="absolute -top-1.5 -right-1.5 text-warning"
          >
            <Icon name="IconTriangleExclamation" filled size={10} />
          </span>
        )}
        {children}
      </span>
    </>
  );
}
