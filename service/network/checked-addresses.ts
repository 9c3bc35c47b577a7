import { lookup } from "node:dns";
import { isIP, type LookupFunction } from "node:net";
import { networkInterfaces } from "node:os";
import type { ServiceContext } from "../context";
import { isPublicAddress } from "./public-address";

/**
 * How far a connection may go: to the Internet, to a private network as well because the organisation's list names the
 * very host, or to the outside services that come with this one.
 */
export type Scope = "public" | "named" | "sample";

/** The message says why nothing was connected. */
export class ClosedAddressError extends Error {}

type OwnAddresses = Pick<ServiceContext, "address" | "contentAddress">;

const PRIVATE = "It lies in a private network, and the organization's allowlist doesn't name it.";
/** Here everybody could sign in as anybody who uses this machine. */
const OWN = "Korvel isn't reached this way.";

/**
 * Looks a host up for a connection and leaves out what it may not go to. The connection goes to what was checked: a
 * second look could find another address.
 */
export function checkedLookup(service: OwnAddresses, port: number, scope: Scope): LookupFunction {
  return (hostname, options, callback) => {
    lookup(hostname, { ...options, all: true }, (error, found) => {
      if (error) return callback(error, "");
      const open = found.filter(({ address }) => !refusalOf(service, address, port, scope));
      const [first] = open;
      if (!first) {
        const reason = refusalOf(service, found[0]?.address ?? "", port, scope);
        return callback(new ClosedAddressError(reason), "");
      }
      if (options.all) callback(null, open);
      else callback(null, first.address, first.family);
    });
  };
}

/** A host that is an address already is never looked up. */
export function checkLiteral(service: OwnAddresses, host: string, port: number, scope: Scope): void {
  const refusal = isIP(host) !== 0 && refusalOf(service, host, port, scope);
  if (refusal) throw new ClosedAddressError(refusal);
}

function refusalOf(service: OwnAddresses, address: string, port: number, scope: Scope): string | undefined {
  if (scope === "sample") return undefined;
  if (isOwnPort(service, port) && isThisMachine(address)) return OWN;
  return scope === "public" && !isPublicAddress(address) ? PRIVATE : undefined;
}

function isOwnPort({ address, contentAddress }: OwnAddresses, port: number): boolean {
  return [address, contentAddress].some((own) => Number(new URL(own).port) === port);
}

function isThisMachine(address: string): boolean {
  if (/^(?:127|0)\.|^::/.test(address)) return true;
  return Object.values(networkInterfaces()).some((all) => all?.some((each) => each.address === address));
}

/** As sockets take it: without the brackets of an address. */
export function hostOf({ hostname }: Pick<URL, "hostname">): string {
  return hostname.replace(/^\[|\]$/g, "");
}

export function portOf({ port, protocol }: Pick<URL, "port" | "protocol">): number {
  return Number(port) || (protocol === "http:" ? 80 : 443);
}
