/*
 * Draws a small ring and a count for the decided share of a canvas's changes, with a row for each
 * outside system in its tooltip. The numbers come from countActionItems; the chip turns them into
 * a percentage and two texts, and hands each system's own counts to its row. It holds no state, so
 * it follows whatever canvas it is given.
 */
import type { Canvas } from "@/api/types";
import { countOf, pluralize } from "@/client/core/format/words";
import {
  CircularProgress,
  CircularProgressRange,
  CircularProgressSvg,
  CircularProgressTrack,
} from "@/client/kit/feedback/circular-progress";
import { ResourceSourceIcon } from "@/client/kit/icons/resource-source-icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { type ActionItemCounts, countActionItems, UNKNOWN_SYSTEM } from "./action-items-progress";

interface ActionItemsProgressChipProps {
  readonly canvas: Pick<Canvas, "action_items">;
}

/** How many of a canvas's proposed changes are decided; nothing on a canvas without any. */
export function ActionItemsProgressChip({ canvas }: ActionItemsProgressChipProps) {
  const { targetSystems, ...counts } = countActionItems(canvas.action_items ?? []);
  const { count, accepted, rejected, pending } = counts;
  // Also keeps the division below from being one by zero.
  if (count === 0) return null;
  const done = accepted + rejected;
  // With 2 of 4 items pending, 1 - 0.5 gives 50; rejected items fill the ring just as accepted
  // ones do.
  const progress = Math.round((1 - pending / count) * 100);
  const summary = `${done} of ${count} action ${pluralize("item", count)}`;
  return (
    <Tooltip
      content={
        <span className="flex flex-col gap-1 py-0.5 tabular-nums">
          <span className="flex items-center gap-1.5">
            <Ring progress={progress} />
            {summary}
          </span>
          {Object.entries(targetSystems).map(([system, own]) => (
            <SystemRow key={system} system={system} counts={own} />
          ))}
        </span>
      }
    >
      <span className="inline-flex h-5 items-center gap-1.5 whitespace-nowrap rounded-md border border-border px-1.5 text-secondary-foreground text-xs tabular-nums">
        <Ring progress={progress} />
        {pending === 0 ? `${done} done` : `${done} of ${count}`}
      </span>
    </Tooltip>
  );
}

function SystemRow({ system, counts }: { readonly system: string; readonly counts: ActionItemCounts }) {
  const { count, ...states } = counts;
  // States without items are left out, so a system with one accepted and one rejected item reads
  // "2 items · 1 accepted · 1 rejected", without a word on pending ones.
  const parts = [
    countOf(count, "item"),
    ...(["accepted", "rejected", "pending"] as const)
      .filter((state) => states[state] > 0)
      .map((state) => `${states[state]} ${state}`),
  ];
  return (
    <span className="flex items-center gap-1.5">
      {system !== UNKNOWN_SYSTEM && <ResourceSourceIcon source={system} />}
      {parts.join(" · ")}
    </span>
  );
}

/**
 * Hidden from screen readers, as the text beside it tells the same in words.
 */
function Ring({ progress }: { readonly progress: number }) {
  return (
    <CircularProgress value={progress} size={12} thickness={1.5} aria-hidden>
      <CircularProgressSvg>
        <CircularProgressTrack />
        <CircularProgressRange />
      </CircularProgressSvg>
    </CircularProgress>
  );
}
