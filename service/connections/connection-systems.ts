import { setTimeout as wait } from "node:timers/promises";
import type { RestrictionSystemSchema } from "@/api/types";
import type { ServiceContext } from "../context";
import { accountsAt, accountsOf, type ConnectionAccount } from "../records/connection-accounts";
import { mcpDescriptions } from "../records/mcp-descriptions";
import type { Person } from "../records/people";
import { restrictionSystem, SERVICE_LEVELS } from "../records/restriction-systems";
import { connectors } from "./catalogue";
import { logosOf } from "./connection-answers";
import { serversFor } from "./connection-entries";
import { accountSource, type ConnectionSource, serverSource } from "./connection-source";
import { describeServer } from "./mcp/describe-server";
import { mcpEndpoint } from "./mcp/mcp-endpoint";

/** So long the page that lists what can be restricted waits for servers of which nothing is known yet. */
const PATIENCE_MS = 1500;

/** Those that it waited for in vain: it asks them again, but waits no more. */
const silentServers = new WeakMap<ServiceContext["store"], Set<string>>();

/**
 * What an organisation's people have connected, as systems of policies: admins restrict also what only others use. What
 * the tools are called is known from the servers only. Those of others aren't asked for that.
 */
export async function connectionSystems(
  service: ServiceContext,
  person: Person,
): Promise<RestrictionSystemSchema[]> {
  const own = sourcesOf(service, person).filter(({ systemKey }) => !restrictionSystem(systemKey));
  await askUnknownServers(service, own);
  const byKey = new Map(own.map((source) => [source.systemKey, systemOf(service, source)]));
  const ofOthers = connectors
    .filter(({ key }) => !restrictionSystem(key) && !byKey.has(key))
    .flatMap(({ key }) => describedFirst(service, accountsAt(service.store, person.organization_id, key)))
    .map((source) => ({ ...systemOf(service, source), connected: false }));
  return [...byKey.values(), ...ofOthers];
}

/** One account stands for all: their tools are the same, if those of any are known. */
function describedFirst({ store }: ServiceContext, accounts: readonly ConnectionAccount[]) {
  const account = accounts.find(({ id }) => mcpDescriptions(store).get(id)) ?? accounts[0];
  return (account && accountSource(account)) ?? [];
}

async function askUnknownServers(
  service: ServiceContext,
  sources: readonly ConnectionSource[],
): Promise<void> {
  const silent = silentServers.get(service.store) ?? new Set();
  silentServers.set(service.store, silent);
  const isUnknown = (source: ConnectionSource) =>
    !mcpDescriptions(service.store).get(source.id) && mcpEndpoint(service, source) !== undefined;

  const asked = sources.filter(isUnknown).map(async (source) => {
    const answer = describeServer(service, source);
    if (!silent.has(source.id)) await answer;
  });
  if (asked.length === 0) return;
  await Promise.race([Promise.all(asked), wait(PATIENCE_MS, undefined, { ref: false })]);
  for (const { id } of sources.filter(isUnknown)) silent.add(id);
}

/** Everything that a person has connected themselves or shares with everyone else. */
export function sourcesOf({ store }: ServiceContext, person: Person): ConnectionSource[] {
  const accounts = accountsOf(store, person.id).flatMap((account) => accountSource(account) ?? []);
  return [...accounts, ...serversFor(store, person).map(serverSource)];
}

function systemOf(service: ServiceContext, source: ConnectionSource): RestrictionSystemSchema {
  const logos = source.connector && logosOf(service, source.connector);
  const tools = mcpDescriptions(service.store).get(source.id)?.tools ?? [];
  return {
    key: source.systemKey,
    label: source.name,
    description: source.connector?.description ?? "A custom MCP server",
    icon_url: logos?.logo_url ?? null,
    icon_url_dark: logos?.logo_url_dark ?? null,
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
