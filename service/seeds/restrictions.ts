import type { ServiceContext } from "../context";
import { organizations } from "../records/organizations";
import { storePolicy } from "../records/restrictions";
import { NORTHWIND } from "./northwind";

/**
 * Northwind's agents reach its own pages, and those who talk to customers keep them out of some places. Their
 * commands read the statistics.
 */
export function seedRestrictions({ store }: ServiceContext): void {
  const { allowed_url_patterns } = organizations(store).get(NORTHWIND) ?? {};
  if (!allowed_url_patterns) {
    organizations(store).patch(NORTHWIND, { allowed_url_patterns: "*.northwind.example" });
  }
  storePolicy(store, "group_go_to_market", {
    version: 1,
    default_access: "read_only",
    system_overrides: [
      {
        system: "slack",
        access: ["slack_read_messages", "slack_add_reaction"],
        resource_overrides: [
          { resource_type: "channel", resource_id: "slack_channel_launch", access: "full_access" },
        ],
      },
      {
        system: "secrets",
        access: "no_access",
        resource_overrides: [
          { resource_type: "secret", resource_id: "secret_statistics_key", access: "full_access" },
        ],
      },
    ],
  });
}
