import { lazyRouteComponent } from "@tanstack/react-router";
import { apiQueryOptions, appQueryClient } from "@/client/core/api/queries";

/** A route's page, whose code is loaded when somebody goes there. */
export const lazyPage: typeof lazyRouteComponent = (load, name) =>
  lazyRouteComponent(() => load().catch(explainFailure), name);

/**
 * The router takes code that doesn't load for that of an old version and starts the window anew, which without a
 * connection ends on the browser's own error page. So a request tells first whether there is one: if it fails, the
 * page fails as it does, and is loaded again once the service is back.
 */
async function explainFailure(error: unknown): Promise<never> {
  await appQueryClient.fetchQuery(apiQueryOptions("get", "/features"));
  throw error;
}
