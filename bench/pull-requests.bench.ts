/*
 * Has a list refreshed and reports the page's work when a single entry differs between two
 * answers. The entries come from a function of their index and the answer's number, and only the
 * one at the changed place uses that number. The time is reported only if exactly one row was
 * drawn.
 */
import type { Figure } from "./figure";
import { ben, listedCanvas, measureRefresh } from "./list-refresh";

/** In sight of nobody: the list has been scrolled to its end. */
const CHANGED_PLACE = 120;

/** 500 runs of coding agents are loaded: what it costs the page, beyond fetching, to hear that one has changed. */
export default async function measurePullRequests(): Promise<Figure[]> {
  const { workMs, drawnRows } = await measureRefresh("bench/pull-request-list.tsx", run);
  // No row would mean that the change was missed, several that unchanged rows were drawn again.
  // Either way the time would stand for something else.
  if (drawnRows !== 1) throw new Error(`An answer with one change drew ${drawnRows} rows`);
  return [
    { what: "an answer with one change below 500 pull requests", value: workMs, unit: "ms", limit: 16 },
  ];
}

function run(index: number, answer: number) {
  const canvas = listedCanvas(index);
  const { created_at } = canvas;
  const branch = `change-${index}`;
  // Entry 120 takes the answer's number as its own, while entry 7 stays number 8 in every answer.
  const isChanged = index === CHANGED_PLACE;
  return {
    ...canvas,
    canvas_type: "korvel_coding_agent_run",
    agent_execution: {
      status: "completed",
      created_at,
      status_changed_at: created_at,
      invoked_by_user: ben,
      state: {
        type: "coding_agent",
        branch_states: [{ branch, repo_name: "northwind/website", status: "OPEN" }],
      },
    },
    attachments: [
      {
        id: `attachment_${index}`,
        name: "",
        version: 1,
        created_at,
        updated_at: created_at,
        author: ben,
        data: {
          type: "external_reference",
          external_reference: {
            display_icon: { icon: "IconPullRequest" },
            origin_label: `Run ${index}`,
            origin_url: `https://github.example/northwind/website/pull/${index}`,
            data: {
              type: "github_pull_request",
              branch,
              state: "OPEN",
              number: isChanged ? answer : index + 1,
            },
          },
        },
      },
    ],
  };
}
