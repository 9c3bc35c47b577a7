/*
 * Answers two GET routes with JSON and reads the trial desk's state on each request, so that a
 * newly published version shows at once.
 */
import { Hono } from "hono";
import type { ServiceContext } from "../context";
import { releaseManifest } from "./release-manifest";
import { servedRelease } from "./served-release";

/** What clients ask to learn whether they are the newest. */
export function releaseRoutes({ trialDesk }: ServiceContext): Hono {
  const routes = new Hono();
  routes.use(async ({ res }, next) => {
    await next();
    // Set after `next()`, when the route's response exists; it keeps caches from storing an answer
    // that may soon be old.
    res.headers.set("cache-control", "no-store");
  });
  routes.get("/manifest.json", () => Response.json(releaseManifest(trialDesk.read())));
  routes.get("/served.json", ({ req }) => Response.json(servedRelease(trialDesk.read(), req.url)));
  return routes;
}
