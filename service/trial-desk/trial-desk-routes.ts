/*
 * Serves the trial desk over HTTP: a page whose forms run actions, and JSON routes for state,
 * terminals, sessions and the desktop client. Both ways end in the same service context, so a
 * change made by one shows in the other. A check of the origin runs before every route. Bodies are
 * parsed by a schema before anything is done with them, and what doesn't fit is answered with 422.
 */
import { Hono } from "hono";
import { z } from "zod";
import type { DesktopAction } from "@/shared/local-service/desktop-control";
import type { ServiceContext } from "../context";
import { isOwnOrigin } from "../gateway/origins";
import { readForm } from "../gateway/read-form";
import { endSession, sessions } from "../sessions/sessions";
import { demoVideoPage } from "./demo-video";
import { registerDesktopClient } from "./desktop-clients";
import { askDesktop } from "./desktop-control";
import { sentChangePage } from "./page/sent-change-page";
import { runTrialDeskAction } from "./page/trial-desk-actions";
import { trialDeskPage } from "./page/trial-desk-page";
import { terminalCloseCode, trialChanges } from "./trial-changes";

/**
 * Only the shape is checked here; whether the origin is acceptable is decided by
 * registerDesktopClient.
 */
const registrationSchema = z.object({ pages_origin: z.string(), control_url: z.string().optional() });

/**
 * Loose, so that the other fields of an action survive parsing and reach the client along with its
 * kind.
 */
const desktopAction = z.looseObject({ kind: z.string() });

/** The trial desk's page, and the same switches as JSON for tests. */
export function trialDeskRoutes(service: ServiceContext): Hono {
  // Hono runs handlers in the order they were added, so the origin check has to be registered
  // before the routes it guards.
  const routes = new Hono();

  // Programs on this machine send no origin. Pages do, and only the service's own may switch anything.
  routes.use(async ({ req }, next) => {
    const origin = req.header("origin");
    const isForeign = origin !== undefined && !isOwnOrigin(service, origin);
    // Answering without calling next() keeps the request from reaching any route.
    return isForeign ? new Response("Not from here", { status: 403 }) : next();
  });

  routes.get("/", () => trialDeskPage(service));
  routes.post("/", async ({ req }) => {
    const isDone = await runTrialDeskAction(service, await readForm(req));
    // The page is rendered after the action has run, so it already shows the new state.
    return isDone ? trialDeskPage(service) : new Response("That can't be set", { status: 422 });
  });

  routes.get("/videos/embed/:id", demoVideoPage);

  routes.get("/sent/:id", ({ req }) => sentChangePage(service, req.param("id")));

  routes.get("/state", () => Response.json(service.trialDesk.read()));
  routes.patch("/state", async ({ req }) => {
    // A body that isn't JSON becomes null, which the schema refuses, so it ends in the same 422 as
    // a wrong field instead of an exception.
    const changes = trialChanges.safeParse(await req.json().catch(() => null));
    if (!changes.success) return Response.json({ detail: z.prettifyError(changes.error) }, { status: 422 });
    // A field that is sent replaces the old one whole: sending one rule drops all the rules before
    // it, while fields left out stay as they were.
    return Response.json(service.trialDesk.change(changes.data));
  });

  routes.post("/terminals/close", async ({ req }) => {
    // The body is the bare number, such as 1006, and not an object around it.
    const code = terminalCloseCode.safeParse(await req.json().catch(() => null));
    if (code.success) service.trialDesk.closeTerminals(code.data);
    return new Response(null, { status: code.success ? 204 : 422 });
  });

  routes.get("/sessions", () => Response.json(sessions(service.store).list().map(withoutSecret)));
  routes.delete("/sessions/:id", ({ req }) => {
    const session = sessions(service.store).get(req.param("id"));
    if (session) endSession(service, session);
    return new Response(null, { status: session ? 204 : 404 });
  });

  routes.post("/desktop", async ({ req }) => {
    const registration = registrationSchema.safeParse(await req.json().catch(() => null));
    // The conditions are tried in order, so nothing is registered unless the first two hold. Any
    // origin header is refused here, even the service's own that the check above lets through: a
    // page can't register a client.
    const isAccepted =
      req.header("origin") === undefined &&
      registration.success &&
      registerDesktopClient(service.store, registration.data, service.clock.now());
    return new Response(null, { status: isAccepted ? 204 : 422 });
  });
  routes.post("/desktop/action", async ({ req }) => {
    const action = desktopAction.safeParse(await req.json().catch(() => null));
    if (!action.success) return new Response(null, { status: 422 });
    // The client knows its actions and refuses others.
    const state = await askDesktop(service.store, action.data as DesktopAction);
    // 422 means the action couldn't be read, 404 that no state came back from a desktop client.
    return state ? Response.json(state) : new Response(null, { status: 404 });
  });

  return routes;
}

/**
 * Takes the secret out by name and keeps the rest, so a field added to sessions later will show up
 * in the list too.
 */
function withoutSecret({ secret: _, ...session }: ReturnType<ReturnType<typeof sessions>["list"]>[number]) {
  return session;
}
