/*
 * Serves the login page and handles the two forms it posts. Both routes read the LoginRequest from
 * the address's query, while the chosen person or the typed name and address come in the POST
 * body. A person who was picked or newly created goes on to signedIn, which answers a desktop flow
 * with an exchange token and a web flow with a new session cookie. A refused choice or sign-up
 * renders the page again with the reason.
 */
import { Hono } from "hono";
import type { ServiceContext } from "../context";
import { isOwnOrigin } from "../gateway/origins";
import { readForm } from "../gateway/read-form";
import { remoteAddress } from "../gateway/remote-address";
import { memberJoined } from "../identity/member-joined";
import { recordAuditEvent } from "../records/audit-events";
import { type Person, people } from "../records/people";
import { readSessionCookie, sessionCookie } from "./cookie";
import { createExchangeToken } from "./exchange-tokens";
import { loginPage } from "./login-page";
import { type LoginRequest, readLoginRequest } from "./login-request";
import { signInBrowser } from "./sessions";
import { signUp } from "./sign-up";

const NO_CHALLENGE = "This sign-in link is incomplete. Start again from the Korvel app.";

/** The login page: it lists the people of this service, shows who can sign in, and sends them back. */
export function loginRoutes(service: ServiceContext): Hono {
  const routes = new Hono();

  routes.get("/login", ({ req }) => {
    const query = new URL(req.url).searchParams;
    const request = readLoginRequest(service, query);
    if (!request) return new Response(NO_CHALLENGE, { status: 400 });
    return loginPage(service, request, { search: query.get("search") ?? "" });
  });

  routes.post("/login", async (context) => {
    const { req } = context;
    // A form on somebody else's page could otherwise sign a person in to an account that isn't theirs.
    if (!isOwnOrigin(service, req.header("origin") ?? ""))
      return new Response("Not from here", { status: 403 });
    const request = readLoginRequest(service, new URL(req.url).searchParams);
    if (!request) return new Response(NO_CHALLENGE, { status: 400 });
    const form = await readForm(req);
    // A missing field reads as an empty string, so the code below deals with text only.
    const text = (name: string) => String(form.get(name) ?? "");
    const origin = { cookies: req.header("cookie"), ipAddress: remoteAddress(context) };

    if (request.form === "sign-in") {
      // The id comes from the browser, and the page may have been open for a while, so the
      // person's status and type are checked again here although the list shows only active users.
      const person = people(service.store).get(text("user_id"));
      if (person?.status === "active" && person.type === "user") {
        return signedIn(service, request, person, origin);
      }
      return loginPage(service, request, { failure: "That account can't sign in." });
    }
    // There are three outcomes: a string is a message for the form, an object with closed names
    // the organisation that needs an invitation, and anything else is the new person.
    const created = signUp(service, text("name"), text("email"));
    const entered = { name: text("name"), email: text("email") };
    if (typeof created === "string") return loginPage(service, request, { failure: created, entered });
    if (!("closed" in created)) {
      memberJoined(service, created, { ip_address: origin.ipAddress });
      return signedIn(service, request, created, origin);
    }
    return loginPage(service, request, { closed: created.closed, entered });
  });

  return routes;
}

/**
 * Only the web flow starts a session and records signed_in here. The app flow leaves both the
 * cookie and the browser's sessions untouched.
 */
function signedIn(
  service: ServiceContext,
  request: LoginRequest,
  person: Person,
  { cookies, ipAddress }: { readonly cookies: string | undefined; readonly ipAddress: string | null },
): Response {
  if (request.flow === "app") {
    // The token can be redeemed once, within five minutes, and only with the verifier that matches
    // this challenge.
    const token = createExchangeToken(service.store, service.clock, person.id, request.codeChallenge);
    // A page of the client hands the token over to the desktop client.
    const payload = encodeURIComponent(Buffer.from(token).toString("base64"));
    // A 43-character token ends in == as base64, which is %3D%3D in this path. Whoever reads it
    // has to undo the percent-encoding first, then the base64.
    return redirect(`/auth_callback/${payload}`);
  }
  // The previous cookie tells which sessions to end or, with addAccount, to move to the new
  // cookie. The old value is worthless afterwards, so the new one has to go out with this
  // response.
  const cookie = signInBrowser(service, person.id, readSessionCookie(service, cookies), request.addAccount);
  recordAuditEvent(service, "signed_in", person, { client: "browser", ip_address: ipAddress });
  return redirect(request.returnTo, { "set-cookie": sessionCookie(service, cookie) });
}

function redirect(location: string, headers: Record<string, string> = {}): Response {
  // After a 303 the browser follows with a GET, so the posted form isn't sent on to the next
  // address.
  return new Response(null, { status: 303, headers: { location, ...headers } });
}
