/*
 * Puts one Slack connection and a few coding agents into the store for Northwind, all in one
 * transaction. The agents come from a small table whose first column serves both as listing_id and
 * as the end of the record's id, so it has to be unique.
 */
import type { ServiceContext } from "../context";
import { codingAgents } from "../records/coding-agents";
import { orgConnections } from "../records/org-connections";
import { NORTHWIND } from "./northwind";

/** What Northwind works with: its Slack workspace, and coding agents of which Ana uses two and Ben one. */
export function seedConnections({ store }: ServiceContext): void {
  store.transaction(() => {
    orgConnections(store).put({
      id: "connection_northwind_slack",
      organization_id: NORTHWIND,
      name: "Slack",
      created_at: "2026-03-02T09:30:00.000Z",
      data: {
        type: "slack",
        organization_name: "Northwind",
        organization_url: "https://northwind.slack.example",
        is_default: true,
      },
    });
    // as const keeps each row a tuple, so the loop gets a name and a list of ids rather than a mix
    // of both. An empty list means that nobody has connected the agent.
    const agents = [
      ["patchwright", "Patchwright", ["user_ana", "user_ben"]],
      ["branchling", "Branchling", ["user_ana"]],
      ["codeferry", "Codeferry", []],
    ] as const;
    for (const [listing_id, name, connected_user_ids] of agents) {
      codingAgents(store).put({
        id: `coding_agent_${listing_id}`,
        organization_id: NORTHWIND,
        listing_id,
        name,
        capabilities: ["coding_agent"],
        connected_user_ids,
      });
    }
  });
}
