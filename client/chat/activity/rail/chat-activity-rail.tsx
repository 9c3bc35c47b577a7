import { memo, useId, useState } from "react";
import { formatElapsedDuration, workedMs } from "@/client/chat/activity/elapsed-time";
import { ToggleLine } from "@/client/chat/activity/steps/toggle-line";
import type { TranscriptStep } from "@/client/chat/activity/transcript-units";
import { countOf } from "@/client/core/format/words";
import { useStorageState } from "@/client/core/ui/use-storage-state";
import { cn } from "@/client/kit/cn";
import { liveRailStatus } from "./live-rail-status";
import { RailHeaderFace } from "./rail-header-face";
import { railSteps } from "./rail-rows";
import { RailSteps } from "./rail-steps";

interface ChatActivityRailProps {
  readonly items: readonly TranscriptStep[];
  readonly chatId: string;
  readonly isLoading?: boolean;
  readonly isLastUnit?: boolean;
  /** Always open and without a header, inside something that has one. */
  readonly embedded?: boolean;
}

/** The steps of the assistant on its way to an answer, on one line that opens to all of them. */
export const ChatActivityRail = memo(function ChatActivityRail({
  items,
  chatId,
  isLoading = false,
  isLastUnit = false,
  embedded = false,
}: ChatActivityRailProps) {
  const steps = railSteps(items);
  const isLive = isLoading && isLastUnit;
  const first = items[0];
  if (!first) return null;
  if (embedded) return <RailSteps steps={steps} chatId={chatId} isLive={isLive} />;
  return <CollapsibleRail key={first.id} id={first.id} steps={steps} chatId={chatId} isLive={isLive} />;
});

interface CollapsibleRailProps {
  readonly id: string;
  readonly steps: readonly TranscriptStep[];
  readonly chatId: string;
  readonly isLive: boolean;
}

function CollapsibleRail({ id, steps, chatId, isLive }: CollapsibleRailProps) {
  const regionId = useId();
  // Nothing is kept for a rail that nobody opened: a chat has hundreds.
  const [stored, setStored] = useStorageState<boolean>({ key: `rail-${id}-collapsed` });
  const isExpanded = stored === false;
  // Steps cost nothing until they are looked at, and stay while the region closes over them.
  const [wasExpanded, setWasExpanded] = useState(isExpanded);
  if (isExpanded && !wasExpanded) setWasExpanded(true);

  const worked = formatElapsedDuration(workedMs(steps));
  const summary = worked ? `Worked for ${worked}` : countOf(steps.length, "step");
  const live = isLive ? liveRailStatus(steps) : undefined;
  return (
    <div className="min-w-0">
      <ToggleLine
        expanded={isExpanded}
        controls={regionId}
        onToggle={() => setStored(isExpanded ? null : false)}
        analyticsId="activity-rail-toggle"
        analyticsCategory={null}
        aria-label={live ? `Working, ${live.label}` : summary}
      >
        <RailHeaderFace live={live} summary={summary} />
      </ToggleLine>
      <div
        id={regionId}
        inert={!isExpanded}
        className={cn(
          "grid transition-[grid-template-rows,opacity] duration-300 ease-out",
          isExpanded ? "grid-rows-[1fr]" : "grid-rows-[0fr] opacity-0",
        )}
      >
        <div className="-mx-2 min-h-0 overflow-hidden px-2">
          <div className="pt-2 pb-0.5">
            {wasExpanded && <RailSteps steps={steps} chatId={chatId} isLive={isLive} />}
          </div>
        </div>
      </div>
    </div>
  );
}
