import type { ServiceContext } from "../../context";
import { isOwnOrigin } from "../../gateway/origins";
import { CODE_CHALLENGE } from "../../sessions/secrets";
import { findClient, type McpClient, mayReturnTo } from "./clients";

/** A tool that sent somebody here, to be allowed to use Korvel for them. */
export interface AllowRequest {
  readonly clientId: string;
  readonly client: McpClient;
  readonly redirectUri: string;
  readonly codeChallenge: string;
  /** Comes back with the answer as it was sent. */
  readonly state: string | null;
  /** Why nobody need be asked, by the name that OAuth has for it. */
  readonly fault: string | undefined;
}

/** Undefined where there is no saying who sent it, and so nobody to answer. */
export function readAllowRequest(service: ServiceContext, query: URLSearchParams): AllowRequest | undefined {
  const clientId = query.get("client_id") ?? "";
  const redirectUri = query.get("redirect_uri") ?? "";
  const client = findClient(service, clientId);
  if (!client || !mayReturnTo(client, redirectUri)) return undefined;
  const codeChallenge = query.get("code_challenge") ?? "";
  const state = query.get("state");
  return {
    clientId,
    client,
    redirectUri,
    codeChallenge,
    state,
    fault: faultIn(service, query, codeChallenge),
  };
}

function faultIn(service: ServiceContext, query: URLSearchParams, codeChallenge: string): string | undefined {
  if (query.get("response_type") !== "code") return "unsupported_response_type";
  if (query.get("code_challenge_method") !== "S256" || !CODE_CHALLENGE.test(codeChallenge)) {
    return "invalid_request";
  }
  const resource = query.get("resource");
  return resource === null || isOwnServer(service, resource) ? undefined : "invalid_target";
}

function isOwnServer(service: ServiceContext, address: string): boolean {
  const url = URL.canParse(address) ? new URL(address) : undefined;
  return url !== undefined && isOwnOrigin(service, url.origin) && /^\/(mcp\/?)?$/.test(url.pathname);
}

/** Back to the tool, with a code or with the reason why there is none. */
export function answerTool({ redirectUri, state }: AllowRequest, answer: Record<string, string>): Response {
  const back = new URL(redirectUri);
  for (const [name, value] of Object.entries(answer)) back.searchParams.set(name, value);
  if (state !== null) back.searchParams.set("state", state);
  return new Response(null, { status: 303, headers: { location: back.href, "cache-control": "no-store" } });
}
