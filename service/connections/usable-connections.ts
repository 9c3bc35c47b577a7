/*
 * Gathers the connections whose tools the assistant may use for a person in a canvas, and ties
 * each to the policies that bear on it. Own and shared connections get a list of accesses, and a
 * tool or call passes only if every access in that list allows it. The policies are looked up
 * while the connections are gathered, not at each call, so whoever needs the present state must
 * ask again.
 */
import { runGrantsAccess, runPolicy } from "../automations/run-restrictions";
import type { ServiceContext } from "../context";
import { isGranted, sharesWith } from "../records/connection-shares";
import { connectorSetting } from "../records/connector-settings";
import type { DescribedTool } from "../records/mcp-descriptions";
import type { Person } from "../records/people";
import { isAvailable } from "./connection-answers";
import { type ConnectionSource, findConnectionSource } from "./connection-source";
import { sourcesOf } from "./connection-systems";
import { mcpEndpoint } from "./mcp/mcp-endpoint";
import { mayCall, mayOffer, personalAccess, type SystemAccess, shareAccess } from "./tool-access";

/** A connection whose tools the assistant may use for a person. */
export interface UsableConnection {
  readonly id: string;
  readonly name: string;
  readonly source: ConnectionSource;
  mayOffer(tool: DescribedTool): boolean;
  mayCall(tool: DescribedTool, input: Readonly<Record<string, unknown>>): boolean;
}

/**
 * A person's own connections and those that others share with them, as far as they work at this moment. What the
 * organisation allows them holds for all, for a shared one what its owner allows besides, and in the run of an
 * automation what that may do.
 */
export function usableConnections(
  service: ServiceContext,
  person: Person,
  canvasId: string,
): UsableConnection[] {
  const { store } = service;
  const automationPolicy = runPolicy(store, canvasId);
  // Where the run grants access, the person's own policy is left out. That takes a run policy, so
  // one access at least remains: with an empty list, `every` would allow everything.
  const isGrantedMore = automationPolicy !== undefined && runGrantsAccess(store, canvasId, person);
  const accessesTo = (systemKey: string) => [
    ...(isGrantedMore ? [] : [personalAccess(store, person, systemKey)]),
    ...(automationPolicy ? [shareAccess(store, person.organization_id, automationPolicy, systemKey)] : []),
  ];
  const own = sourcesOf(service, person).map((source) =>
    usable(source.id, source.name, source, accessesTo(source.systemKey)),
  );
  const shared = sharesWith(store, person).flatMap((share) => {
    const source = findConnectionSource(store, share.connection_id);
    // Having installed the share isn't enough: it must also be granted to the person now.
    const isAdded = share.installed_user_ids.includes(person.id) && isGranted(store, share, person);
    if (!source || !isAdded) return [];
    const name = share.label ? `${source.name} · ${share.label}` : source.name;
    const access = shareAccess(store, share.organization_id, share.policy, source.systemKey);
    // The entry goes by the share's id, so a connection shared twice gives two entries, each under
    // its own policy.
    return usable(share.id, name, source, [...accessesTo(source.systemKey), access]);
  });
  return [...own, ...shared].filter(
    ({ source }) =>
      isAvailable(service, source) &&
      isEnabled(service, source) &&
      mcpEndpoint(service, source) !== undefined,
  );
}

function usable(
  id: string,
  name: string,
  source: ConnectionSource,
  accesses: readonly SystemAccess[],
): UsableConnection {
  return {
    id,
    name,
    source,
    // Each access is asked by itself. If one allows a tool only in project 1 and another only in
    // project 2, the tool is offered, though a call that names either project is refused.
    mayOffer: (tool) => accesses.every((access) => mayOffer(access, tool)),
    mayCall: (tool, input) => accesses.every((access) => mayCall(access, tool, input)),
  };
}

function isEnabled({ store }: ServiceContext, { connector, organizationId }: ConnectionSource): boolean {
  return !connector || connectorSetting(store, organizationId, connector.key).is_enabled;
}
