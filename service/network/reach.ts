import { lookup } from "node:dns/promises";
import { isIP } from "node:net";
import { networkInterfaces } from "node:os";
import {
  getWebFetchDecision,
  type NetworkAction,
  type WebFetchDecision,
} from "@/shared/network-access/web-fetch-decision";
import type { ServiceContext } from "../context";
import { people } from "../records/people";
import { networkRules } from "./network-rules";

/** Whether somebody's assistant may go to an address, and if not, why. */
export type Reach =
  | {
      readonly isOpen: true;
      /** The organisation's list names this very host, so it may lie in a private network. */
      readonly isNamed: boolean;
      readonly reason?: undefined;
    }
  | { readonly isOpen: false; readonly reason: string };

/** Decides by what holds at this moment. */
export async function reachOf(
  service: ServiceContext,
  personId: string,
  url: URL,
  action: NetworkAction,
): Promise<Reach> {
  const person = people(service.store).get(personId);
  if (person?.status !== "active") return closed("Nobody is there any more for whom this could be reached.");
  const rules = networkRules(service.store, person);
  const decision = getWebFetchDecision(url.href, rules, action);
  if (decision !== "allowed") return closed(reasonFor(decision, url.hostname));
  const isNamed = rules.orgAllowlist.some(
    ({ domain, allowSubdomains }) => domain === url.hostname && !allowSubdomains,
  );
  // Here everybody could sign in as anybody who uses this machine.
  if (isNamed && (await isKorvelItself(service, url))) return closed("Korvel isn't reached this way.");
  return { isOpen: true, isNamed };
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

async function isKorvelItself({ address, contentAddress }: ServiceContext, url: URL): Promise<boolean> {
  const ownPorts = [address, contentAddress].map((own) => new URL(own).port);
  if (!ownPorts.includes(url.port)) return false;
  const host = url.hostname.replace(/^\[|\]$/g, "");
  const found = isIP(host) ? [{ address: host }] : await lookup(host, { all: true }).catch(() => []);
  const ofThisMachine = Object.values(networkInterfaces()).flatMap((all) => all?.map((each) => each.address));
  return found.some(({ address: each }) => /^(?:127|0)\.|^::/.test(each) || ofThisMachine.includes(each));
}
