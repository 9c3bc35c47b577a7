/*
 * Builds the rows and their places from the steps on each render and keeps one piece of state, the
 * set of open batches. Toggling a batch replaces that set, which changes the places and with them
 * the visible rows and the lines between them.
 */
import { useId, useState } from "react";
import type { TranscriptStep } from "@/client/chat/activity/transcript-units";
import { buildRailRows, isStepDone, placeRailRows, type RailRow } from "./rail-rows";
import { type BatchDisclosure, RailStep } from "./rail-step";

interface RailStepsProps {
  readonly steps: readonly TranscriptStep[];
  readonly chatId: string;
  readonly isLive: boolean;
}

/** The steps of a rail below each other; those of a batch open from the batch. */
export function RailSteps({ steps, chatId, isLive }: RailStepsProps) {
  const railId = useId();
  // Batches start closed, and which ones are open is forgotten when the rail unmounts.
  const [openBatches, setOpenBatches] = useState<ReadonlySet<string>>(new Set());
  const rows = buildRailRows(steps);
  // Places run parallel to the rows; the list below pairs them by index.
  const places = placeRailRows(rows, openBatches);
  // Taken from the steps because the last row may be one of results. Rows hold the same step
  // objects, so comparing by identity works.
  const finalStep = steps.at(-1);

  // For a batch of two calls with joint results, three rows match: the count says 2, while
  // `controls` names all three.
  const disclosureOf = (row: RailRow): BatchDisclosure | undefined => {
    const block = row.type === "step" ? row.node.block : undefined;
    const batchId = block?.type === "tool_use" ? block.id : undefined;
    const batched = batchId ? rows.filter(({ batchToolUseId }) => batchToolUseId === batchId) : [];
    if (!batchId || batched.length === 0) return undefined;
    return {
      count: batched.filter(({ type }) => type === "step").length,
      expanded: openBatches.has(batchId),
      controls: batched.map(({ id }) => `${railId}-${id}`).join(" "),
      onToggle: () => setOpenBatches((open) => toggled(open, batchId)),
    };
  };

  return (
    // The glyphs, narrower than their column, begin where the text around the rail begins.
    <ol className="-ml-[5px]">
      {rows.map((row, index) => (
        <RailStep
          key={row.id}
          elementId={`${railId}-${row.id}`}
          row={row}
          done={row.type === "results" || isStepDone(row.node, row.node === finalStep, isLive)}
          chatId={chatId}
          batchDisclosure={disclosureOf(row)}
          {...(places[index] as (typeof places)[number])}
        />
      ))}
    </ol>
  );
}

/**
 * Returns a new set either way, since React skips the render when state keeps its identity.
 */
function toggled(ids: ReadonlySet<string>, id: string): ReadonlySet<string> {
  return ids.has(id) ? new Set([...ids].filter((other) => other !== id)) : new Set([...ids, id]);
}
