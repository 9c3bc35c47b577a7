/*
 * Answers the HTTP side of OAuth for AI tools: a tool registers, sends a browser to `/authorize`,
 * exchanges the code it gets back for tokens, renews them and may end them. The handlers check
 * requests and shape answers, while clients, codes and tokens are dealt with in `./clients` and
 * `./credentials`. GET and POST of `/authorize` both read the tool's request from the query, so
 * the form has to be posted to an address that still carries it. Who allows something comes from
 * the browser's session cookie, whereas `/token` and `/revoke` go by their form alone.
 */
import { Hono } from "hono";
import { parseJson } from "@/shared/plain-values";
import { connectPage } from "../../connections/connect/connect-page";
import type { ServiceContext } from "../../context";
import { isOwnOrigin } from "../../gateway/origins";
import { readWithin } from "../../gateway/read-within";
import { remoteAddress } from "../../gateway/remote-address";
import { recordAuditEvent } from "../../records/audit-events";
import { type Person, people } from "../../records/people";
import { readSessionCookie } from "../../sessions/cookie";
import { browserSessions } from "../../sessions/sessions";
import { allowPage } from "./allow-page";
import { answerTool, readAllowRequest } from "./allow-request";
import { findClient, registerClient } from "./clients";
import { createCode, endAllowance, redeemCode, renewTokens } from "./credentials";

/** What is sent before anybody has allowed anything is short. */
const MAX_BODY_BYTES = 16 * 1024;

/**
 * Tokens and registrations are meant for one tool, so no cache on the way may keep them.
 */
const NO_STORE = { "cache-control": "no-store" } as const;

/** How AI tools come to act for a person: OAuth, in which they register by themselves and people allow them. */
export function signInRoutes(service: ServiceContext): Hono {
  const routes = new Hono();

  routes.post("/register", async ({ req }) => {
    const client = registerClient(service, parseJson(await readText(req.raw)));
    if (!client) {
      const error_description = "A client needs one to five redirect_uris, by https or on this machine";
      return refusal("invalid_redirect_uri", 400, error_description);
    }
    // `none` has to agree with what `signInMetadata` announces: `/token` asks for a client_id and
    // no secret, and relies on the code with its verifier, or on the refresh token.
    const answer = {
      ...client,
      grant_types: ["authorization_code", "refresh_token"],
      response_types: ["code"],
      token_endpoint_auth_method: "none",
    };
    return Response.json(answer, { status: 201, headers: NO_STORE });
  });

  routes.get("/authorize", ({ req }) => {
    const url = new URL(req.url);
    const request = readAllowRequest(service, url.searchParams);
    // Without a request there is no tool to answer, so the person gets a page. One with a fault
    // goes back to the tool, which learns the error from it.
    if (!request) return wrongLink();
    if (request.fault) return answerTool(request, { error: request.fault });
    const accounts = accountsIn(service, req.raw);
    // The active account wins, otherwise the first one stands in. With A inactive and B active it
    // is B; with A alone and inactive it is A; with nobody signed in it is undefined.
    const person = (accounts.find(({ active }) => active) ?? accounts[0])?.person;
    // The login gets this whole address to come back to. `URLSearchParams` escapes it, so
    // `?a=1&b=2` travels as `%3Fa%3D1%26b%3D2` and the tool's parameters don't mix with those of
    // the login.
    const back = new URLSearchParams({ redirect_uri: url.href });
    if (accounts.length > 0) back.set("add_account", "true");
    const signIn = `/auth/login?${back}`;
    if (person) return allowPage(service, request, person, signIn);
    return connectPage({
      title: `Sign in to connect ${request.client.client_name}`,
      text: "Korvel has to know for whom it connects this.",
      link: { label: "Sign in", address: signIn },
    });
  });

  routes.post("/authorize", async (context) => {
    const { req } = context;
    // A form on somebody else's page could otherwise allow things for whoever comes there.
    if (!isOwnOrigin(service, req.header("origin") ?? ""))
      return new Response("Not from here", { status: 403 });
    const request = readAllowRequest(service, new URL(req.url).searchParams);
    if (!request || request.fault) return wrongLink();
    const form = await readForm(req.raw);
    // Whatever isn't exactly `allow` counts as a no, also a missing field or a form that was too
    // long to read. This comes before the accounts are looked at, so a no needs no session.
    if (form.get("answer") !== "allow") return answerTool(request, { error: "access_denied" });
    // The one whom the page named: another tab may have switched accounts since.
    const asked = accountsIn(service, req.raw).find(({ person }) => person.id === form.get("user_id"));
    if (!asked) {
      return connectPage({
        title: "You aren't signed in any more",
        text: "Sign in, and then allow it again.",
        status: 403,
        link: { label: "Go on", address: req.url },
      });
    }
    const { client_name } = request.client;
    recordAuditEvent(service, "signed_in", asked.person, {
      client: client_name,
      ip_address: remoteAddress(context),
    });
    return answerTool(request, { code: createCode(service, asked.person, request) });
  });

  routes.post("/token", async ({ req }) => {
    const form = await readForm(req.raw);
    const text = (name: string) => form.get(name) ?? "";
    const clientId = text("client_id");
    // The client is checked before the kind of grant, so an unknown or missing client_id gives 401
    // `invalid_client` whatever else the form holds.
    if (!findClient(service, clientId)) return refusal("invalid_client", 401);
    const grantType = text("grant_type");
    if (grantType !== "authorization_code" && grantType !== "refresh_token") {
      return refusal("unsupported_grant_type");
    }
    // Just two kinds of grant get this far, so the second branch is `authorization_code`. Both are
    // tied to the client_id, and a failure of either gives the same `invalid_grant` without a
    // reason.
    const tokens =
      grantType === "refresh_token"
        ? renewTokens(service, clientId, text("refresh_token"))
        : redeemCode(
            service,
            { clientId, redirectUri: text("redirect_uri") },
            text("code"),
            text("code_verifier"),
          );
    return tokens ? Response.json(tokens, { headers: NO_STORE }) : refusal("invalid_grant");
  });

  routes.post("/revoke", async ({ req }) => {
    const form = await readForm(req.raw);
    // What this returns isn't looked at, so the 200 below doesn't tell whether the token was
    // known.
    endAllowance(service, form.get("client_id") ?? "", form.get("token") ?? "");
    return Response.json({}, { headers: NO_STORE });
  });

  return routes;
}

/** Tells tools where each of these addresses is. */
export function signInMetadata(origin: string) {
  // `origin` must come without a slash at its end. The paths here carry `/mcp` while the routes
  // above don't, so these addresses hold only where the routes are mounted under `/mcp`.
  return {
    issuer: origin,
    authorization_endpoint: `${origin}/mcp/authorize`,
    token_endpoint: `${origin}/mcp/token`,
    registration_endpoint: `${origin}/mcp/register`,
    revocation_endpoint: `${origin}/mcp/revoke`,
    response_types_supported: ["code"],
    grant_types_supported: ["authorization_code", "refresh_token"],
    code_challenge_methods_supported: ["S256"],
    token_endpoint_auth_methods_supported: ["none"],
    revocation_endpoint_auth_methods_supported: ["none"],
  };
}

interface Account {
  readonly person: Person;
  readonly active: boolean;
}

/**
 * The people signed in with this browser, in the order of its sessions. A session whose person is
 * gone or not active is left out, so such a person can neither be shown the page nor allow
 * anything.
 */
function accountsIn(service: ServiceContext, { headers }: Request): Account[] {
  const cookie = readSessionCookie(service, headers.get("cookie"));
  return browserSessions(service, cookie).flatMap(({ user_id, active }) => {
    const person = people(service.store).get(user_id);
    return person?.status === "active" ? [{ person, active }] : [];
  });
}

/** Of what is too long nothing is read, and it is refused for what is missing. */
async function readText(request: Request): Promise<string> {
  return (await readWithin(request, MAX_BODY_BYTES)) ?? "";
}

/**
 * A body above the limit becomes an empty form: at `/token` the client_id is then "" and the
 * answer is that of an unknown client.
 */
async function readForm(request: Request): Promise<URLSearchParams> {
  return new URLSearchParams(await readText(request));
}

/**
 * JSON leaves out what is undefined, so without a description the body is just
 * `{"error":"invalid_grant"}`, for example.
 */
function refusal(error: string, status = 400, error_description?: string): Response {
  return Response.json({ error, error_description }, { status, headers: NO_STORE });
}

function wrongLink(): Response {
  const text = "Start again from the tool that you want to connect.";
  return connectPage({ title: "This link can't be used", text, status: 400 });
}
