import { setTimeout as wait } from "node:timers/promises";
import type { RestrictionSystemSchema } from "@/api/types";
import type { ServiceContext } from "../context";
import { accountsOf } from "../records/connection-accounts";
import { mcpDescriptions } from "../records/mcp-descriptions";
import type { Person } from "../records/people";
import { restrictionSystem, SERVICE_LEVELS } from "../records/restriction-systems";
import { logosOf } from "./connection-answers";
import { serversFor } from "./connection-entries";
import { accountSource, type ConnectionSource, serverSource } from "./connection-source";
import { describeServer } from "./mcp/describe-server";
import { mcpEndpoint } from "./mcp/mcp-endpoint";

/** Servers that never answered don't hold up the page that lists what can be restricted. */
const PATIENCE_MS = 1500;

/** A person's connections as systems of policies: what their tools are called is known from the servers only. */
export async function connectionSystems(
  service: ServiceContext,
  person: Person,
): Promise<RestrictionSystemSchema[]> {
  const sources = sourcesOf(service, person).filter(({ systemKey }) => !restrictionSystem(systemKey));
  const unknown = sources.filter(
    (source) => !mcpDescriptions(service.store).get(source.id) && mcpEndpoint(service, source),
  );
  if (unknown.length > 0) {
    const asked = Promise.all(unknown.map((source) => describeServer(service, source)));
    await Promise.race([asked, wait(PATIENCE_MS, undefined, { ref: false })]);
  }
  const byKey = new Map(sources.map((source) => [source.systemKey, source]));
  return [...byKey.values()].map((source) => systemOf(service, source));
}

/** Everything that a person has connected themselves or shares with everyone else. */
export function sourcesOf({ store }: ServiceContext, person: Person): ConnectionSource[] {
  const accounts = accountsOf(store, person.id).flatMap((account) => accountSource(account) ?? []);
  return [...accounts, ...serversFor(store, person).map(serverSource)];
}

function systemOf(service: ServiceContext, source: ConnectionSource): RestrictionSystemSchema {
  const tools = mcpDescriptions(service.store).get(source.id)?.tools ?? [];
  return {
    key: source.systemKey,
    label: source.name,
    description: source.connector?.description ?? "A custom MCP server",
    icon_url: source.connector ? logosOf(service, source.connector).logo_url : null,
    connected: true,
    required: false,
    access_levels: SERVICE_LEVELS,
    resource_types: [],
    action_types: tools.map(({ name, title, annotations }) => ({
      type: name,
      label: annotations?.title ?? title ?? name,
      kind: "tools",
      resource_types: [],
      is_read_action: annotations?.read_only_hint === true,
    })),
  };
}
