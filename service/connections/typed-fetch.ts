import { limitAnswer } from "@/shared/service-client/limit-answer";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import { ClosedAddressError, type Scope } from "../network/checked-addresses";
import { checkedFetch } from "../network/checked-fetch";
import { networkAllowlist } from "../network/network-rules";
import { scopeOf } from "../network/reach";
import { isSampleAddress } from "../samples/sample-address";

const LONGEST_ADDRESS = 2000;
const MAX_BYTES = 4 * 2 ** 20;

/**
 * `fetch` for addresses that people of an organisation typed, or that answered from there. It refuses redirects, gives
 * up answers that are too long, and ends with the signal.
 */
export function typedFetch(service: ServiceContext, organizationId: string, signal: AbortSignal) {
  return async (address: string | URL, request: RequestInit = {}): Promise<Response> => {
    const url = new URL(address);
    const signals = [signal, request.signal].filter((each) => each != null);
    const response = await checkedFetch(service, url, scopeForTyped(service, organizationId, url), {
      ...request,
      signal: AbortSignal.any(signals),
    });
    if (response.status < 300 || response.status >= 400) {
      return limitAnswer(response, MAX_BYTES, new ClosedAddressError("Its answer is too long."));
    }
    await response.body?.cancel();
    throw new ClosedAddressError("It leads on to another address. Enter that one instead.");
  };
}

function scopeForTyped(service: ServiceContext, organizationId: string, url: URL): Scope {
  if (isSampleAddress(service, url)) return "sample";
  return scopeOf({ orgAllowlist: networkAllowlist(service.store, organizationId) }, url);
}

/** A web address as somebody typed it, or a refusal that names the field. */
export function checkTypedAddress(text: string, what: string): string {
  const typed = text.trim();
  const url = URL.canParse(typed) ? new URL(typed) : undefined;
  if (!url || !/^https?:$/.test(url.protocol)) {
    throw new ServiceError(422, `${what} must begin with https:// or http://`);
  }
  if (url.username || url.password) {
    throw new ServiceError(422, `${what} can't hold a name or password. Add a header instead.`);
  }
  if (typed.length > LONGEST_ADDRESS) throw new ServiceError(422, `${what} is too long`);
  return typed;
}
