import { Agent, buildConnector, fetch } from "undici";
import type { ServiceContext } from "../context";
import {
  ClosedAddressError,
  checkedLookup,
  checkLiteral,
  hostOf,
  portOf,
  type Scope,
} from "./checked-addresses";

type Agents = Record<Scope, Agent>;

/** Connections are kept for later requests, so each scope has its own. */
const agents = new WeakMap<ServiceContext["store"], Agents>();

/** `fetch` for addresses that people or models name. It never follows a redirect: where that leads isn't decided yet. */
export function checkedFetch(
  service: ServiceContext,
  url: URL,
  scope: Scope,
  request: RequestInit = {},
): Promise<Response> {
  const init = { ...request, redirect: "manual", dispatcher: agentsOf(service)[scope] };
  return fetch(url, init as Parameters<typeof fetch>[1]) as unknown as Promise<Response>;
}

/** Why a request wasn't even sent, if that is what its failure means. */
export function closedReason(error: unknown): string | undefined {
  if (error instanceof ClosedAddressError) return error.message;
  return error instanceof Error && error.cause ? closedReason(error.cause) : undefined;
}

function agentsOf(service: ServiceContext): Agents {
  let own = agents.get(service.store);
  if (!own) {
    own = {
      public: openAgent(service, "public"),
      named: openAgent(service, "named"),
      sample: openAgent(service, "sample"),
    };
    agents.set(service.store, own);
  }
  return own;
}

function openAgent(service: ServiceContext, scope: Scope): Agent {
  return new Agent({
    connect(options, callback) {
      const port = portOf(options);
      try {
        checkLiteral(service, hostOf(options), port, scope);
      } catch (error) {
        return callback(error as Error, null);
      }
      buildConnector({ lookup: checkedLookup(service, port, scope) })(options, callback);
    },
  });
}
