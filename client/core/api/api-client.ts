import { getDefaultStore } from "jotai";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { sessionAtom } from "@/client/core/session/session";
import { env } from "@/shared/env/page-env";
import { createId } from "@/shared/identifiers";
import { buildClientInfoHeader, SHOWN_USER_HEADER } from "@/shared/service-client/client-info";
import { createApiClient } from "@/shared/service-client/create-api-client";
import { appEvents } from "./app-events";
import { getAccessToken, getSocketCredential } from "./credentials";
import { ownChanges } from "./own-changes";

/** Names this window in its requests, and in what the service tells of changes that they caused. */
export const clientSessionId = appBridge.clientSessionId ?? createId("session");

/** Whether a request brings the site's cookies: in a browser they sign it in. */
export const serviceCredentials: RequestCredentials = env.DESKTOP_ENV ? "omit" : "include";

const client = createApiClient({
  baseUrl: env.KORVEL_API_BASE_URL,
  credentials: serviceCredentials,
  getAccessToken,
  getAppInfoHeader: async () => ({
    ...buildClientInfoHeader({
      version: env.VERSION,
      userAgent: navigator.userAgent,
      sessionId: clientSessionId,
    }),
    ...shownUserHeader(),
  }),
  onSignOut(token) {
    // A late answer to a request of the account before says nothing about this one.
    if ((token ?? null) === getSocketCredential()) appEvents.emit("sign-out");
  },
  on418Response: () => appEvents.emit("force-upgrade"),
});
client.fetchClient.use(ownChanges);

/**
 * All tabs of a browser share one cookie, which another tab may just have made another account's. The service refuses
 * requests of a page that doesn't show that account yet. The desktop client's tokens say whose they are.
 */
function shownUserHeader(): Record<string, string> {
  const { user } = getDefaultStore().get(sessionAtom);
  return user && !env.DESKTOP_ENV ? { [SHOWN_USER_HEADER]: user.id } : {};
}

/**
 * The page's typed client of the service. A refused request doesn't reject: it resolves to `error`. Views use the
 * query hooks instead, which answer from the cache.
 */
export const apiClient = client.fetchClient;

/** The headers that every service request carries, for streams and other requests past `apiClient`. */
export const getRequestHeaders = client.getRequestHeaders;
