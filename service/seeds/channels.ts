/*
 * Fills Northwind's channel records from one table that gives each tool an address and a list of
 * names. seedChannels walks that table in a single transaction and derives the id and the link of
 * a channel from its type and name, so a name added to a list is enough for a new channel.
 */
import type { ExternalChannelType } from "@/api/types";
import type { ServiceContext } from "../context";
import { channels } from "../records/channels";
import { NORTHWIND } from "./northwind";

/**
 * 19 topics make 40 Slack channels: general, random, each topic, and each topic again with team-
 * in front.
 */
const TOPICS = [
  ..."beta brand data design finance hiring launch legal metrics mobile".split(" "),
  ..."onboarding partners platform pricing release research sales security support".split(" "),
];
const TEAMS = ["Agents", "Design", "Desktop", "Editor", "Meetings", "Platform", "Search", "Sync"];
const REPOSITORIES = ["website", "importer", "status-page", "brand", "handbook", "infrastructure"];

/** Names by tool; each opens at an address of that tool. */
const CHANNELS: Partial<Record<ExternalChannelType, { address: string; names: string[] }>> = {
  slack_channel: {
    address: "https://northwind.slack.example/archives/",
    names: ["general", "random", ...TOPICS, ...TOPICS.map((topic) => `team-${topic}`)],
  },
  github_repo: {
    address: "https://github.example/",
    names: REPOSITORIES.map((name) => `northwind/${name}`),
  },
  linear_team: { address: "https://linear.example/northwind/team/", names: TEAMS },
};

/** The channels of the tools that Northwind has connected. Two kinds of tool are not. */
export function seedChannels({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const [type, { address, names }] of Object.entries(CHANNELS)) {
      for (const name of names) {
        // northwind/status-page gets the id github_repo_northwind_status_page. Within a tool,
        // names that differ only in case or punctuation would share an id.
        channels(store).put({
          id: `${type}_${name.replaceAll(/\W/g, "_").toLowerCase()}`,
          organization_id: NORTHWIND,
          type: type as ExternalChannelType,
          name,
          url: address + name.toLowerCase(),
        });
      }
    }
  });
}
