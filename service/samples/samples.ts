/*
 * Puts the sample services together as one Hono app: the look, the OAuth provider, the MCP servers
 * and the two metadata answers that lead a client from a server to its sign-in.
 */
import { Hono } from "hono";
import { bodyLimit } from "hono/body-limit";
import type { ServiceContext } from "../context";
import { lookRoutes } from "../look/look-routes";
import { SAMPLE_PATH, sampleOauthAddress, sampleServerAddress } from "./sample-address";
import { answerSampleMcp } from "./sample-mcp";
import { oauthMetadata, sampleOauthRoutes } from "./sample-oauth";

const MAX_BODY_BYTES = 1024 * 1024;

/** Outside services to connect, for machines that reach no real ones. */
export function createSamples(service: ServiceContext): Hono {
  const samples = new Hono();
  // Stands before the routes, as Hono runs handlers in the order they were added; routes above it
  // would have no limit.
  samples.use(bodyLimit({ maxSize: MAX_BODY_BYTES }));
  samples.route("/auth/look", lookRoutes());
  samples.route(`${SAMPLE_PATH}/oauth`, sampleOauthRoutes(service));
  // Must come before the `all` below, which would otherwise answer POST with 405 too.
  samples.post(`${SAMPLE_PATH}/mcp/:key`, ({ req }) => answerSampleMcp(service, req.param("key"), req.raw));
  // It has nothing to tell by itself.
  samples.all(`${SAMPLE_PATH}/mcp/:key`, () => new Response(null, { status: 405 }));
  // Names the authorization server for a client without a key; the next route then describes that
  // server's endpoints.
  samples.get(`/.well-known/oauth-protected-resource${SAMPLE_PATH}/mcp/:key`, ({ req }) => {
    const key = req.param("key");
    return Response.json({
      resource: sampleServerAddress(service, key),
      authorization_servers: [sampleOauthAddress(service, key)],
    });
  });
  samples.get(`/.well-known/oauth-authorization-server${SAMPLE_PATH}/oauth/:key`, ({ req }) =>
    oauthMetadata(service, req.param("key")),
  );
  return samples;
}
