/*
 * Plays an OAuth provider with the authorization code flow and PKCE. A sign-in opens the page with
 * GET, posts the answer to the same address, goes back to Korvel with a code or an error, and ends
 * at `token`, where the code becomes a grant. `readRequest` checks the address at both `authorize`
 * steps, since nothing is stored before a code is made. Each route takes the connector's key from
 * its path.
 */
import { Hono } from "hono";
import { createId } from "@/shared/identifiers";
import { findConnector } from "../connections/catalogue";
import type { ServiceContext } from "../context";
import { isOwnOrigin } from "../gateway/origins";
import { readForm } from "../gateway/read-form";
import { plainText } from "../records/search";
import { CODE_CHALLENGE } from "../sessions/secrets";
import { sampleOauthAddress } from "./sample-address";
import { createCode, redeemCode } from "./sample-codes";
import { type AllowRequest, allowPage, endlessPage, WORKSPACES } from "./sample-oauth-page";
import { mayRefresh, sampleGrant } from "./sample-token";

/** An OAuth provider for each connector, so that connecting can be tried to its end on one machine. */
export function sampleOauthRoutes(service: ServiceContext): Hono {
  const routes = new Hono();

  routes.get("/:key/authorize", ({ req }) => {
    const request = readRequest(service, req.param("key"), new URL(req.url).searchParams);
    return request ? allowPage(service, request) : wrongLink();
  });

  routes.post("/:key/authorize", async ({ req }) => {
    const key = req.param("key");
    // Read and checked again, because a form can be posted without the page having been shown.
    const request = readRequest(service, key, new URL(req.url).searchParams);
    if (!request) return wrongLink();
    const form = await readForm(req);
    const answer = form.get("answer");
    // Ends before any redirect, so that Korvel hears nothing and has to give up by itself.
    if (answer === "never") return endlessPage(request);
    // Cannot throw: `readRequest` has parsed this address already.
    const back = new URL(request.redirectUri);
    if (answer === "approve") {
      // The email and the workspace chosen here come back from `redeemCode`, when the token answer
      // names the account.
      const code = createCode(service, {
        service: key,
        client_id: request.clientId,
        redirect_uri: request.redirectUri,
        code_challenge: request.codeChallenge,
        email: request.email,
        workspace: String(form.get("workspace") ?? WORKSPACES[0]),
      });
      back.searchParams.set("code", code);
    } else back.searchParams.set("error", "access_denied");
    // Goes back with a refusal as well as with a code, so that the waiting side can tell which
    // sign-in was answered.
    back.searchParams.set("state", request.state);
    // With 303 the browser goes on with a GET; 307 would send the form to the callback again.
    return new Response(null, { status: 303, headers: { location: back.href } });
  });

  routes.post("/:key/register", async ({ req }) => {
    // A body that is not JSON becomes null and gets the same 400 as a missing list of addresses.
    const wish = (await req.json().catch(() => null)) as { redirect_uris?: unknown } | null;
    if (!Array.isArray(wish?.redirect_uris)) {
      return Response.json({ error: "invalid_redirect_uri" }, { status: 400 });
    }
    // Which client it is, only codes tell: anybody may be one.
    return Response.json({ ...wish, client_id: createId("client") }, { status: 201 });
  });

  routes.post("/:key/token", async ({ req }) => {
    const key = req.param("key");
    const form = new URLSearchParams(await req.text());
    const headers = { "cache-control": "no-store" };
    // A refresh token is made for `refresh-` and the key, so an access token does not pass here. A
    // refused refresh falls through to `invalid_grant` below, as its grant type is not the one for
    // codes.
    if (
      form.get("grant_type") === "refresh_token" &&
      mayRefresh(service, key, form.get("refresh_token") ?? "")
    ) {
      return Response.json(sampleGrant(service, key), { headers });
    }
    const allowed = form.get("grant_type") === "authorization_code" && redeemCode(service, key, form);
    if (!allowed) return Response.json({ error: "invalid_grant" }, { status: 400 });
    // Host names hold neither spaces nor underscores, so both become hyphens: the key `my_tool`
    // gives a domain that ends in `.my-tool.example`.
    const domain = `${plainText(allowed.workspace).replaceAll(" ", "-")}.${key.replaceAll("_", "-")}.example`;
    // Account and workspace are told only when a code is exchanged; a refresh gives the bare
    // grant.
    return Response.json(
      {
        ...sampleGrant(service, key),
        account: { email: allowed.email, url: `https://${domain}/me` },
        workspace: { name: allowed.workspace, url: `https://${domain}` },
      },
      { headers },
    );
  });

  return routes;
}

/** Tells clients that find their way by themselves where each address is. */
export function oauthMetadata({ contentAddress }: ServiceContext, key: string): Response {
  // The paths added below must stay those of `sampleOauthRoutes`, or clients that follow this
  // answer find nothing.
  const address = sampleOauthAddress({ contentAddress }, key);
  return Response.json({
    issuer: address,
    authorization_endpoint: `${address}/authorize`,
    token_endpoint: `${address}/token`,
    registration_endpoint: `${address}/register`,
    response_types_supported: ["code"],
    grant_types_supported: ["authorization_code", "refresh_token"],
    code_challenge_methods_supported: ["S256"],
    token_endpoint_auth_methods_supported: ["none"],
  });
}

/** Codes are sent to Korvel only, and only with a challenge: nobody else could use them. */
function readRequest(service: ServiceContext, key: string, query: URLSearchParams): AllowRequest | undefined {
  const redirectUri = query.get("redirect_uri") ?? "";
  // `new URL` throws on what it cannot parse, so `canParse` asks first.
  const redirect = URL.canParse(redirectUri) ? new URL(redirectUri) : undefined;
  const codeChallenge = query.get("code_challenge") ?? "";
  // Every condition has to hold. The path is either `/integrations/callback` or
  // `/integrations/mcp/callback`, matched from start to end.
  const isSound =
    redirect !== undefined &&
    isOwnOrigin(service, redirect.origin) &&
    /^\/integrations\/(mcp\/)?callback$/.test(redirect.pathname) &&
    query.get("response_type") === "code" &&
    query.get("code_challenge_method") === "S256" &&
    CODE_CHALLENGE.test(codeChallenge);
  if (!isSound) return undefined;
  return {
    connector: findConnector(key),
    clientId: query.get("client_id") ?? "",
    redirectUri,
    state: query.get("state") ?? "",
    codeChallenge,
    email: query.get("login_hint") || "you@example.com",
  };
}

/**
 * Answers directly and does not redirect with an error, because the address to go back to may be
 * the very part that failed the check.
 */
function wrongLink(): Response {
  return new Response("This link is incomplete. Start again from Korvel.", { status: 400 });
}
