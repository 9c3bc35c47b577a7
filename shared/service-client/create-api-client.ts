import createFetchClient, { type Client } from "openapi-fetch";
import type { paths } from "@/api/types";
import { fillPath } from "./fill-path";
import { withReadableFailure } from "./readable-failure";
import { WITH_PARTS, withPartsInPlace } from "./repeated-parts";

export interface ApiClientOptions {
  readonly baseUrl: string;
  readonly credentials?: RequestCredentials;
  /** Read before every request, so that an account switch counts at once. */
  readonly getAccessToken: () => Promise<string | null | undefined>;
  /** The headers that describe this client: `Korvel-Client-Info` and, from the host, `User-Agent`. */
  readonly getAppInfoHeader: () => Promise<Readonly<Record<string, string>>>;
  /** The service answered 401. `token` is the one the request carried, which may be an older account's. */
  readonly onSignOut: (token: string | undefined) => void;
  /** The service no longer speaks with this version. */
  readonly on418Response: (response: Response) => void;
  readonly onRequest?: (request: Request) => void;
  readonly onResponse?: (response: Response, request: Request) => void;
}

export type FetchClient = Client<paths>;

export interface ApiClient {
  /** A failed status doesn't reject: test `data`. It rejects only when no answer comes. */
  readonly fetchClient: FetchClient;
  /** The headers of every request, for requests that don't go through `fetchClient`. */
  readonly getRequestHeaders: () => Promise<Record<string, string>>;
}

const CLIENT_INFO = "Korvel-Client-Info";
const BEARER = "Bearer ";

/** The typed client of the service, as host and pages use it. */
export function createApiClient(options: ApiClientOptions): ApiClient {
  const fetchClient = createFetchClient<paths>({
    baseUrl: options.baseUrl,
    credentials: options.credentials,
    pathSerializer: fillPath,
    // Looked up at each call: crash reporting and tests may replace it after this client was made.
    fetch: (request) => globalThis.fetch(request),
  });

  fetchClient.use({
    async onRequest({ request }) {
      options.onRequest?.(request);
      for (const [name, value] of Object.entries(await getRequestHeaders())) {
        // A caller that describes itself, for instance with capabilities, knows better.
        if (name === CLIENT_INFO && request.headers.has(CLIENT_INFO)) continue;
        request.headers.set(name, value);
      }
      if (!request.headers.has("Accept")) request.headers.set("Accept", WITH_PARTS);
      return request;
    },
    onResponse({ request, response }) {
      options.onResponse?.(response, request);
      if (response.status === 401) options.onSignOut(tokenOf(request));
      if (response.status === 418) options.on418Response(response);
      return response.ok ? withPartsInPlace(response) : withReadableFailure(response);
    },
  });

  async function getRequestHeaders(): Promise<Record<string, string>> {
    const headers: Record<string, string> = { ...(await options.getAppInfoHeader()) };
    const token = await options.getAccessToken();
    if (token) headers.Authorization = BEARER + token;
    return headers;
  }

  return { fetchClient, getRequestHeaders };
}

function tokenOf(request: Request): string | undefined {
  const value = request.headers.get("Authorization");
  return value?.startsWith(BEARER) ? value.slice(BEARER.length) : undefined;
}
