import {
  getWebFetchDecision,
  NETWORK_SYSTEM,
  type NetworkAction,
  type WebFetchDecision,
  type WebFetchRules,
} from "@/shared/network-access/web-fetch-decision";
import { runGrantsAccess, runSystemPolicy } from "../automations/run-restrictions";
import type { ServiceContext } from "../context";
import { people } from "../records/people";
import type { Scope } from "./checked-addresses";
import { networkRules } from "./network-rules";

/** Whether somebody's assistant may go to an address, and if not, why. */
export type Reach =
  | {
      readonly isOpen: true;
      /** What the connection has to keep to: only when it is made is it known where the host lies. */
      readonly scope: Scope;
      readonly reason?: undefined;
    }
  | { readonly isOpen: false; readonly reason: string };

/** For whom the assistant works, and where: in the run of an automation, that one's restrictions hold as well. */
export interface ReachedFrom {
  readonly personId: string;
  readonly canvasId: string;
}

/** Decides by what holds at this moment. */
export function reachOf(
  service: ServiceContext,
  { personId, canvasId }: ReachedFrom,
  url: URL,
  action: NetworkAction,
): Reach {
  const person = people(service.store).get(personId);
  if (person?.status !== "active") return closed("Nobody is there any more for whom this could be reached.");
  const policy = runSystemPolicy(service.store, canvasId, NETWORK_SYSTEM);
  const own = networkRules(service.store, person);
  const rules = policy && runGrantsAccess(service.store, canvasId, person) ? { ...own, policy } : own;
  const decision = getWebFetchDecision(url.href, rules, action);
  if (decision !== "allowed") return closed(reasonFor(decision, url.hostname));
  if (policy && getWebFetchDecision(url.href, { ...rules, policy }, action) !== "allowed") {
    return closed(`This automation may not reach ${url.hostname}. Its app restrictions can allow it.`);
  }
  return { isOpen: true, scope: scopeOf(rules, url) };
}

/** The organisation's list may name a host in a private network, by its whole name only. */
export function scopeOf({ orgAllowlist }: Pick<WebFetchRules, "orgAllowlist">, { hostname }: URL): Scope {
  const isNamed = orgAllowlist.some(({ domain, allowSubdomains }) => domain === hostname && !allowSubdomains);
  return isNamed ? "named" : "public";
}

function closed(reason: string): Reach {
  return { isOpen: false, reason };
}

function reasonFor(decision: WebFetchDecision | null, host: string): string {
  switch (decision) {
    case "blocked_by_org_network_off":
      return "Network access is off for the organization. An admin can turn it on in the settings, under Network.";
    case "blocked_by_org_allowlist":
      return `${host} isn't on the organization's allowlist. An admin can add it in the settings, under Network.`;
    case "blocked_by_policy":
      return `Restrictions block ${host}. An admin can change them in the settings, under Restrictions.`;
    default:
      return `${host} can't be reached.`;
  }
}
