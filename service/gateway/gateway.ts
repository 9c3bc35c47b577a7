/*
 * Builds one Hono app for each kind of address and returns a single Node listener that picks among
 * them by the start of the path. A request first has to name this machine as its host. For the
 * API, webhooks, MCP and releases the outage is asked next, and API requests can then still be
 * answered with a fault from the trial desk. Paths that no app claims go to the pages.
 */
import { getRequestListener } from "@hono/node-server";
import { Hono, type MiddlewareHandler } from "hono";
import { createId } from "@/shared/identifiers";
import { webhookRoutes } from "../automations/webhook-routes";
import { connectRoutes } from "../connections/connect/connect-routes";
import type { ServiceContext } from "../context";
import { USUAL_BODY_MB } from "../contract/contract";
import { ServiceError } from "../contract/service-error";
import { identitySetupRoutes } from "../identity/setup-routes";
import { downloadPage } from "../look/download-page";
import { lookRoutes } from "../look/look-routes";
import { mcpRoutes } from "../mcp/mcp-routes";
import type { Pages } from "../pages/pages";
import { releaseRoutes } from "../releases/release-routes";
import { loginRoutes } from "../sessions/login-routes";
import { answerWithFault } from "../trial-desk/faults";
import type { Outage } from "../trial-desk/outage";
import { trialDeskRoutes } from "../trial-desk/trial-desk-routes";
import type { Listener } from "./answer-alone";
import { createApi, errorResponse } from "./api";
import { checkBodySize } from "./body-size";
import { allowClientOrigins } from "./cross-origin";
import { isLoopbackHost } from "./origins";

/** Leads each request of the service's port to the room that answers it. */
export function createGateway(
  service: ServiceContext,
  pages: Pages,
  outage: Outage,
  options: { checkAnswers: boolean },
): Listener {
  // The origin check runs before the API's routes and answers each OPTIONS request itself, so
  // preflights never reach an operation.
  const api = new Hono();
  api.use(allowClientOrigins(service));
  api.route("/api", createApi(service, options));
  api.notFound(() => errorResponse(new ServiceError(404, "No such address"), createId("req")));

  const own = new Hono();
  // Has to stand before the routes: Hono runs handlers in the order in which they were added.
  own.use(limitBody);
  own.route("/auth/look", lookRoutes());
  own.route("/auth", loginRoutes(service));
  own.route("/auth", identitySetupRoutes(service));
  own.route("/integrations", connectRoutes(service));
  own.route("/trial-desk", trialDeskRoutes(service));
  own.route("/app-releases", releaseRoutes(service));
  own.get("/download", () => downloadPage(service));

  const hooks = new Hono().route("/webhooks", webhookRoutes(service));

  const mcp = mcpRoutes(service);

  // Without this option the adapter would replace the global Request and Response of the whole
  // process with its own.
  const answerApi = getRequestListener(api.fetch, { overrideGlobalObjects: false });
  const answerOwn = getRequestListener(own.fetch, { overrideGlobalObjects: false });
  const answerHook = getRequestListener(hooks.fetch, { overrideGlobalObjects: false });
  const answerMcp = getRequestListener(mcp.fetch, { overrideGlobalObjects: false });

  return async (request, response) => {
    // Stands before all routing, so that it holds for the pages too. The port is ignored, and a
    // request without a host is refused.
    if (!isLoopbackHost(request.headers.host)) {
      response.writeHead(403).end("Korvel answers on this machine only.");
      return;
    }
    const path = request.url ?? "/";
    if (path.startsWith("/api/")) {
      // When the outage doesn't admit a request, nothing more may be written to its response here.
      if (!outage.admits(response)) return;
      if (await answerWithFault(service, request, response)) return;
      await answerApi(request, response);
    } else if (path.startsWith("/webhooks/")) {
      if (outage.admits(response)) await answerHook(request, response);
    } else if (/^\/(mcp|\.well-known)([/?]|$)/.test(path)) {
      // The pattern takes /mcp, /mcp/x and /mcp?x, whereas /mcpx goes on to the pages.
      if (outage.admits(response)) await answerMcp(request, response);
    } else if (path.startsWith("/app-releases/")) {
      // Served by the same app as sign-in and the trial desk, but those are led there without
      // asking the outage.
      if (outage.admits(response)) await answerOwn(request, response);
    } else if (/^\/(auth|integrations|trial-desk|download)([/?]|$)/.test(path))
      await answerOwn(request, response);
    else await pages.handle(request, response);
  };
}

/**
 * Turns a refused size into an error answer with a request id of its own; next isn't called then,
 * so no route sees the body.
 */
const limitBody: MiddlewareHandler = async ({ req }, next) => {
  try {
    checkBodySize(req.raw, USUAL_BODY_MB);
  } catch (error) {
    return errorResponse(error, createId("req"));
  }
  return next();
};
