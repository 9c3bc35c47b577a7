/*
 * Lays the live status and the summary over each other and swaps their opacity when `live` comes
 * or goes. The last live status stays in state, so its words are still there while they fade out.
 */
import { useState } from "react";
import { ElapsedTimeLabel } from "@/client/chat/activity/elapsed-time-label";
import { cn } from "@/client/kit/cn";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import type { LiveRailStatus } from "./live-rail-status";

interface RailHeaderFaceProps {
  readonly live: LiveRailStatus | undefined;
  readonly summary: string;
}

const FACE = "flex min-w-0 items-baseline transition-opacity duration-200 ease-out";
const HIDDEN_FACE = "pointer-events-none absolute inset-0 opacity-0";

/** The words of a rail's header: the present step and, in the end, a summary. The one fades into the other. */
export function RailHeaderFace({ live, summary }: RailHeaderFaceProps) {
  const [latest, setLatest] = useState(live);
  // Set during render, so React renders again before painting. Label and start are compared, not
  // the object, because liveRailStatus builds a new object on each call.
  if (live && (live.label !== latest?.label || live.startMs !== latest.startMs)) setLatest(live);
  return (
    <span className="relative flex min-w-0">
      {latest && (
        <span aria-hidden={!live} className={cn(FACE, !live && HIDDEN_FACE)}>
          <ElapsedTimeLabel startMs={live?.startMs} />
          <TextShimmer as="span" duration={1} enabled={!!live} className="truncate">
            {latest.label}
          </TextShimmer>
        </span>
      )}
      <span aria-hidden={!!live} className={cn(FACE, "truncate", live && HIDDEN_FACE)}>
        {summary}
      </span>
    </span>
  );
}
