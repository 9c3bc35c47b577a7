import { AnimatePresence, motion, type TargetAndTransition } from "motion/react";
import { ElapsedTimeLabel } from "@/client/chat/activity/elapsed-time-label";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

interface LiveTurnIndicatorProps {
  readonly live: boolean;
  /** A row of the list says from now on what the assistant does. */
  readonly handedOff: boolean;
  readonly startMs: number | undefined;
  /** The assistant's present activity in one word. */
  readonly word: string;
  readonly detail?: string | undefined;
  readonly gapPx: number;
}

const TRANSITION = { duration: 0.2, ease: "easeOut" } as const;

/** Under a turn that goes on: for how long it has, and with what. */
export function LiveTurnIndicator({ live, handedOff, startMs, word, detail, gapPx }: LiveTurnIndicatorProps) {
  return (
    <AnimatePresence initial={false} custom={handedOff}>
      {live && (
        <motion.div
          data-slot="live-turn-indicator"
          data-live-row-gap-px={gapPx}
          custom={handedOff}
          variants={{ hidden, shown: { opacity: 1, height: "auto", marginTop: gapPx } }}
          initial="hidden"
          animate="shown"
          exit="hidden"
          transition={TRANSITION}
          className="flex items-baseline text-muted-foreground text-sm"
        >
          <ElapsedTimeLabel startMs={startMs} />
          <Tooltip side="top" content={detail && <span className="whitespace-pre-line">{detail}</span>}>
            <span className="min-w-0 truncate">
              <TextShimmer
                as="span"
                duration={1}
                title={detail ? null : word}
                {...(detail ? { tabIndex: 0 } : {})}
              >
                {word}
              </TextShimmer>
            </span>
          </Tooltip>
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** The row that takes over stands where the indicator was: it gives way at once and only fades. */
function hidden(isHandedOff: boolean): TargetAndTransition {
  const transition = isHandedOff
    ? { ...TRANSITION, height: { duration: 0 }, marginTop: { duration: 0 } }
    : TRANSITION;
  return { opacity: 0, height: 0, marginTop: 0, transition };
}
