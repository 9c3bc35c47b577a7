/*
 * Sends a browser to an outside service to sign in, and takes it back with a code that is
 * exchanged for a grant. `begin` settles who is connecting and whether they may, stores an attempt
 * and redirects; `end` uses that attempt up, checks that the return belongs to it, and stores the
 * grant. The attempt is the only thing that links the two requests. Whatever stops the way in
 * between is answered with a page that says why.
 */
import { Hono } from "hono";
import type { ServiceContext } from "../../context";
import { fullName, type Person, people } from "../../records/people";
import { readSessionCookie } from "../../sessions/cookie";
import { browserSessions, type Session } from "../../sessions/sessions";
import { findConnector } from "../catalogue";
import { beginAttempt, endAttempt } from "./connect-attempts";
import { connectPage } from "./connect-page";
import { type ConnectTarget, planConnect, readTarget } from "./connect-target";
import { authorizationAddress, redeemCode } from "./oauth-client";
import { storeGrant } from "./store-grant";

/** The round trip through an outside service's own pages, at the end of which Korvel may use an account there. */
export function connectRoutes(service: ServiceContext): Hono {
  const routes = new Hono();

  routes.get("/:name/connect", ({ req }) => {
    const target = readTarget(req.param("name"), new URL(req.url).searchParams);
    return target ? begin(service, req.raw, target) : nothingThere();
  });
  routes.get("/mcp/:id/connect", ({ req }) =>
    begin(service, req.raw, { kind: "server", id: req.param("id") }),
  );
  routes.get("/callback", ({ req }) => end(service, req.raw));
  routes.get("/mcp/callback", ({ req }) => end(service, req.raw));
  // Has to stay last: handlers run in the order in which they are added, and this one matches
  // every path.
  routes.all("*", nothingThere);

  return routes;
}

function begin(service: ServiceContext, request: Request, target: ConnectTarget): Response {
  const url = new URL(request.url);
  const signedIn = accountsIn(service, request);
  // The address only proposes somebody: whoever it is must be signed in here.
  const wantedId = url.searchParams.get("user_id") ?? signedIn.find(({ active }) => active)?.user_id;
  // Without a wanted person this finds nothing, and the request ends at the sign-in page.
  const session = signedIn.find(({ user_id }) => user_id === wantedId);
  const wanted = people(service.store).get(wantedId ?? "");
  const person = session && wanted?.status === "active" ? wanted : undefined;
  if (!person || !session) return askForSignIn(url, target, wanted, signedIn.length > 0);

  const plan = planConnect(service, person, target);
  if (plan.refusal !== undefined) {
    return connectPage({ title: `${plan.name} can't be connected`, text: plan.refusal, status: 403 });
  }
  // `end` compares this with the address it is called at, so it must match one of the two callback
  // routes exactly, as mounted under `/integrations`. A server comes back to
  // `/integrations/mcp/callback`, a connector to `/integrations/callback`.
  const redirectUri = `${url.origin}/integrations/${target.kind === "server" ? "mcp/" : ""}callback`;
  // Anything but "app" counts as "web", a missing value included.
  const flow = url.searchParams.get("flow") === "app" ? "app" : "web";
  const attempt = {
    session_id: session.id,
    user_id: person.id,
    target,
    redirect_uri: redirectUri,
    flow,
  } as const;
  const { state, verifier } = beginAttempt(service, attempt);
  const location = authorizationAddress(plan.provider, {
    state,
    verifier,
    redirectUri,
    loginHint: person.email,
  });
  // With 303 the browser fetches the location with GET. The location holds a state that works
  // once, so no cache may keep it.
  return new Response(null, { status: 303, headers: { location, "cache-control": "no-store" } });
}

async function end(service: ServiceContext, request: Request): Promise<Response> {
  const url = new URL(request.url);
  const query = url.searchParams;
  // Uses the attempt up before anything is checked. Loading the callback a second time, or failing
  // a check below, therefore means starting again.
  const attempt = endAttempt(service, query.get("state") ?? "");
  // The session's id is compared, not the person: another session of the same person doesn't
  // count.
  const isSameBrowser = accountsIn(service, request).some(({ id }) => id === attempt?.session_id);
  const person = people(service.store).get(attempt?.user_id ?? "");
  // A server's provider could send people on to another one, whose code it would then be handed.
  const isRightPlace = attempt?.redirect_uri === url.origin + url.pathname;
  if (!attempt || !isRightPlace || !isSameBrowser || person?.status !== "active") {
    const text = "It took too long, or it began in another browser. Start again from Korvel.";
    return connectPage({ title: "This sign-in can't be used any more", text, status: 400 });
  }
  // Planned afresh, since what the person may connect can have changed while they were away. A
  // refusal here comes before the code is redeemed.
  const plan = planConnect(service, person, attempt.target);
  // Onboarding goes on in the page that led here. A second one would begin it again.
  const isOnboarded = Boolean(person.onboarding_completed_at);
  const back =
    attempt.flow === "web" && isOnboarded ? { link: { label: "Back to Korvel", address: CONNECTORS } } : {};
  if (plan.refusal !== undefined) {
    const title = `${plan.name} can't be connected`;
    return connectPage({ title, text: plan.refusal, status: 403, ...back });
  }
  const code = query.get("code");
  // Providers come back without a code when somebody declines, so this is an ordinary outcome and
  // keeps the status 200.
  if (!code) {
    const text = "Korvel wasn't allowed to use it. You can try again at any time.";
    return connectPage({ title: `${plan.name} isn't connected`, text, ...back });
  }
  // The provider checks the verifier and the redirect address against those the sign-in began
  // with, so both come from the attempt.
  const grant = await redeemCode(service, person.organization_id, plan.provider, {
    code,
    verifier: attempt.verifier,
    redirectUri: attempt.redirect_uri,
  });
  if (!grant) {
    const text = "It didn't confirm the sign-in. Try again in a moment.";
    return connectPage({ title: `${plan.name} isn't connected`, text, status: 502, ...back });
  }
  storeGrant(service, person, attempt.target, grant);
  const text = attempt.flow === "app" ? "Go back to the Korvel app." : "You can close this page.";
  return connectPage({ title: `${plan.name} is connected`, text, isDone: true, ...back });
}

const CONNECTORS = "/customize/connectors";

function accountsIn(service: ServiceContext, { headers }: Request): Session[] {
  return browserSessions(service, readSessionCookie(service, headers.get("cookie")));
}

function askForSignIn(
  url: URL,
  target: ConnectTarget,
  wanted: Person | undefined,
  isSomebodyHere: boolean,
): Response {
  // What somebody calls their own server is for them to know.
  const what = target.kind === "server" ? "your server" : (findConnector(target.key)?.name ?? target.key);
  const name = wanted && (fullName(wanted) ?? wanted.email);
  // Carries the whole address, query included, so that the target isn't lost over the sign-in.
  // `URLSearchParams` escapes it, which keeps its own parameters from mixing with these.
  const query = new URLSearchParams({ redirect_uri: url.href });
  if (isSomebodyHere) query.set("add_account", "true");
  return connectPage({
    title: `Sign in to connect ${what}`,
    text: name
      ? `This connects an account for ${name}, who isn't signed in to this browser yet.`
      : "Korvel has to know for whom it connects this.",
    link: { label: name ? `Sign in as ${name}` : "Sign in", address: `/auth/login?${query}` },
  });
}

function nothingThere(): Response {
  const text = "Start again from the connectors in Korvel.";
  return connectPage({ title: "There is nothing to connect here", text, status: 404 });
}
