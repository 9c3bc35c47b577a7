import { Hono } from "hono";
import { RELEASE_CANDIDATE_QUERY, type ServedRelease } from "@/shared/releases/served-release";
import type { ServiceContext } from "../context";
import { publishedVersion } from "./published-versions";
import { releaseManifest } from "./release-manifest";

/** What clients ask to learn whether they are the newest. */
export function releaseRoutes({ trialDesk }: ServiceContext): Hono {
  const routes = new Hono();
  routes.use(async ({ res }, next) => {
    await next();
    res.headers.set("cache-control", "no-store");
  });
  routes.get("/manifest.json", () => Response.json(releaseManifest(trialDesk.read())));
  routes.get("/served.json", ({ req }) => {
    const isCandidate = req.query(RELEASE_CANDIDATE_QUERY.name) === RELEASE_CANDIDATE_QUERY.value;
    return Response.json({
      version: publishedVersion(trialDesk.read(), isCandidate ? "web_candidate" : "web"),
      channel: isCandidate ? "release-candidate" : "stable",
    } satisfies ServedRelease);
  });
  return routes;
}
