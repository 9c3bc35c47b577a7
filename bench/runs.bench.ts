/*
 * Has a list of runs refreshed with answers that bring no change, and reports the page's work. The
 * entries are made from their index alone, without the number of the answer.
 */
import type { Figure } from "./figure";
import { ben, listedCanvas, measureRefresh } from "./list-refresh";

/** 500 runs of an automation are loaded: what it costs the page, beyond fetching, to hear that nothing is new. */
export default async function measureRuns(): Promise<Figure[]> {
  const { workMs, drawnRows } = await measureRefresh("bench/run-list.tsx", run);
  // A single drawn row is enough to fail, because the time would then include drawing and not just
  // the finding that nothing changed.
  if (drawnRows > 0) throw new Error(`Answers without news drew ${drawnRows} rows`);
  return [{ what: "an answer without news below 500 runs", value: workMs, unit: "ms", limit: 16 }];
}

function run(index: number) {
  const canvas = listedCanvas(index);
  const { id, created_at } = canvas;
  return {
    ...canvas,
    blueprint: { id: "blueprint_1", canvas_id: "memo_1", memory_canvas_id: null },
    blueprint_workflow_run: { id: `run_${index}`, canvas_id: id, created_at },
    agent_execution: {
      status: "completed",
      status_message: "2 issues blocked, 5 done",
      created_at,
      status_changed_at: created_at,
      invoked_by_user: ben,
      state: null,
    },
  };
}
