import { Hono, type MiddlewareHandler } from "hono";
import { MINUTE_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import { bearerToken } from "../gateway/bearer-token";
import { isClientOrigin } from "../gateway/origins";
import { remoteAddress } from "../gateway/remote-address";
import { answerFor } from "../operations/request-origin";
import type { Person } from "../records/people";
import { limitRate } from "./limit-rate";
import { findAllowance } from "./sign-in/credentials";
import { signInMetadata, signInRoutes } from "./sign-in/sign-in-routes";

const MAX_BODY_BYTES = 1024 * 1024;

/** No tool that helps a person asks more often; one that runs in a circle does. */
const MOST_MESSAGES = 300;

/** Korvel's own MCP server, through which other AI tools use what a person has here; and how they find their way. */
export function mcpRoutes(service: ServiceContext): Hono {
  const routes = new Hono();
  const waitFor = limitRate(service.clock, MOST_MESSAGES, MINUTE_MS);

  routes.use("/mcp", refuseOtherPages(service));
  routes.use("/mcp/*", refuseOtherPages(service));

  routes.post("/mcp", async (context) => {
    const { req } = context;
    const token = bearerToken(req.raw.headers);
    const allowance = token ? findAllowance(service, token) : undefined;
    if (!allowance) return askForSignIn(new URL(req.url), token !== undefined);
    const seconds = waitFor(allowance.id);
    if (seconds !== undefined) {
      return new Response("Too many requests", { status: 429, headers: { "retry-after": String(seconds) } });
    }
    const { person } = allowance;
    const origin = { userId: person.id, clientSessionId: null, ipAddress: remoteAddress(context) };
    return answerFor(origin, () => answerMessage(service, person, req.raw));
  });
  // It has nothing to tell by itself.
  routes.all("/mcp", () => new Response(null, { status: 405, headers: { allow: "POST" } }));
  routes.route("/mcp", signInRoutes(service));

  for (const path of ["", "/mcp"]) {
    // Under the name by which the tool knows this machine: it takes no other one.
    routes.get(`/.well-known/oauth-protected-resource${path}`, ({ req }) => {
      const { origin } = new URL(req.url);
      return Response.json({
        resource: `${origin}/mcp`,
        resource_name: "Korvel",
        authorization_servers: [origin],
        bearer_methods_supported: ["header"],
      });
    });
    routes.get(`/.well-known/oauth-authorization-server${path}`, ({ req }) =>
      Response.json(signInMetadata(new URL(req.url).origin)),
    );
  }
  return routes;
}

/** Tools are programs and send no origin. Whoever sends another one than Korvel's is a page that somebody has open. */
function refuseOtherPages(service: ServiceContext): MiddlewareHandler {
  return async ({ req }, next) => {
    const origin = req.header("origin");
    if (origin === undefined || isClientOrigin(service, origin)) return next();
    return new Response("Not from here", { status: 403 });
  };
}

function askForSignIn({ origin }: URL, hadToken: boolean): Response {
  const metadata = `resource_metadata="${origin}/.well-known/oauth-protected-resource/mcp"`;
  return new Response("Sign in to Korvel first.", {
    status: 401,
    headers: { "www-authenticate": `Bearer ${hadToken ? 'error="invalid_token", ' : ""}${metadata}` },
  });
}

/** Each message stands alone: nothing is remembered in between. */
async function answerMessage(service: ServiceContext, person: Person, request: Request): Promise<Response> {
  const [{ McpServer }, { WebStandardStreamableHTTPServerTransport }, { registerTools }] = await Promise.all([
    import("@modelcontextprotocol/sdk/server/mcp.js"),
    import("@modelcontextprotocol/sdk/server/webStandardStreamableHttp.js"),
    import("./tools"),
  ]);
  const server = new McpServer(
    { name: "korvel", title: "Korvel", version: "1.0.0" },
    { instructions: INSTRUCTIONS },
  );
  registerTools(server, service, person);
  const transport = new WebStandardStreamableHTTPServerTransport({
    enableJsonResponse: true,
    maxRequestBodySize: MAX_BODY_BYTES,
  });
  await server.connect(transport);
  return transport.handleRequest(request);
}

const INSTRUCTIONS =
  "Korvel is the person's team workspace. Its canvases are documents that people write together: search them for what the team knows, and write there only what the person asked for.";
