import type { Log } from "@/host/logging/log";
import type { SystemInfo } from "@/host/platform/platform";
import type { SettingsStore } from "@/host/settings/settings-store";
import { redactAddress } from "@/shared/address/redact-address";
import { env } from "@/shared/env/host-env";
import { createApiClient, type FetchClient } from "@/shared/service-client/create-api-client";
import { buildClientInfoHeaders } from "./client-info-headers";

export interface MainApiClientOptions {
  readonly system: SystemInfo;
  readonly settings: SettingsStore;
  readonly log: Log;
  /** The service refused a request's token. It may be that of an account which isn't active any more. */
  readonly onRefusedToken: (token: string | undefined) => void;
  readonly onForceUpgrade: () => void;
}

/** The host's one client of the service, signed in as the active account. */
export interface MainApiClient extends FetchClient {
  /** For requests that have to do with Computer Use: they name the capability while it is switched on. */
  headersWithCapabilities(): Record<string, string>;
  /** Goes on as the account that is active now, also once another one is: for work that belongs to one person's chat. */
  asActiveAccount(): FetchClient;
  /** Ends the session of one token, whichever account is active. Rejects when the service can't be reached. */
  logOut(token: string, scope?: "current"): Promise<void>;
}

/** A person who signs out shouldn't wait for a service that is away. */
const LOG_OUT_TIMEOUT_MS = 5000;

export function createMainApiClient(options: MainApiClientOptions): MainApiClient {
  const { system, settings, log } = options;
  const common = {
    baseUrl: env.KORVEL_API_BASE_URL,
    getAppInfoHeader: async () => buildClientInfoHeaders(system),
    on418Response: options.onForceUpgrade,
    onResponse: (response: Response, request: Request) => logRefusal(log, response, request),
  };
  const { fetchClient } = createApiClient({
    ...common,
    getAccessToken: async () => settings.getEncryptedStoreValue("accessToken"),
    onSignOut: options.onRefusedToken,
  });

  return {
    ...fetchClient,
    headersWithCapabilities: () =>
      buildClientInfoHeaders(system, {
        computerUse: system.name === "macos" && settings.getSetting("computerUseEnabled"),
      }),
    asActiveAccount() {
      const token = settings.getEncryptedStoreValue("accessToken");
      const client = createApiClient({
        ...common,
        getAccessToken: async () => token,
        onSignOut: options.onRefusedToken,
      });
      return client.fetchClient;
    },
    async logOut(token, scope) {
      const client = createApiClient({
        ...common,
        getAccessToken: async () => token,
        // The session was over already: just what is wanted.
        onSignOut: () => {},
      });
      await client.fetchClient.POST("/auth/logout", {
        body: scope && { scope },
        signal: AbortSignal.timeout(LOG_OUT_TIMEOUT_MS),
      });
    },
  };
}

function logRefusal(log: Log, response: Response, request: Request): void {
  if (response.ok) return;
  log.warn("API error response", {
    endpoint: redactAddress(response.url),
    method: request.method,
    status: response.status,
    request_id: response.headers.get("x-request-id"),
  });
}
