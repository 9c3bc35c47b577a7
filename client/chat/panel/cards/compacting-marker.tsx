/*
 * Draws a marker line with a shimmering word for as long as the summing up lasts, and explains the
 * wait in a tooltip over that word.
 */
import { MarkerLine } from "@/client/chat/panel/markers/marker-line";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

/** The conversation grew too long and is being summed up. */
export function CompactingMarker() {
  return (
    <MarkerLine>
      <Tooltip side="top" content="Korvel sums up the earlier conversation to make room for more.">
        <span className="cursor-help">
          <TextShimmer as="span" title={null}>
            Compacting
          </TextShimmer>
        </span>
      </Tooltip>
    </MarkerLine>
  );
}
