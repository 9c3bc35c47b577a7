import type { Log } from "@/host/logging/log";
import type { Platform } from "@/host/platform/platform";
import { MINUTE_MS } from "@/shared/durations";
import type { FetchClient } from "@/shared/service-client/create-api-client";
import { FILE_SCHEME, fileIdOf, isFileSource } from "./file-address";

const REQUEST_TIMEOUT_MS = MINUTE_MS;

/** What a page needs to play, seek and keep a file. Everything else stays with the storage that sent it. */
const PASSED_HEADERS = [
  "accept-ranges",
  "cache-control",
  "content-disposition",
  "content-length",
  "content-range",
  "content-type",
  "etag",
  "last-modified",
];

export interface FileSchemeOptions {
  readonly platform: Pick<Platform, "network" | "clock">;
  readonly api: Pick<FetchClient, "GET">;
  readonly serviceUrl: string;
  readonly log: Log;
}

/** Must run before the platform is ready. */
export function registerFileSchemePrivileges({ network }: Pick<Platform, "network">): void {
  network.declareScheme(FILE_SCHEME);
}

/** Lets pages show stored files by their id alone: they never see a signed address or a token. */
export function registerFileScheme(options: FileSchemeOptions): void {
  options.platform.network.handleScheme(FILE_SCHEME, (request) => handleFileSchemeRequest(request, options));
}

async function handleFileSchemeRequest(request: Request, options: FileSchemeOptions): Promise<Response> {
  const fileId = fileIdOf(request.url);
  if (!fileId) return new Response("Invalid file URL", { status: 400 });
  const abort = new AbortController();
  const stop = () => abort.abort();
  const stopTimer = options.platform.clock.after(REQUEST_TIMEOUT_MS, stop);
  request.signal.addEventListener("abort", stop);
  if (request.signal.aborted) stop();
  try {
    return await answer(fileId, request.headers.get("range"), abort.signal, options);
  } catch (error) {
    options.log.error("Failed to load file", { fileId, error });
    return new Response("Failed to load file", { status: 500 });
  } finally {
    stopTimer();
    request.signal.removeEventListener("abort", stop);
  }
}

async function answer(
  fileId: string,
  range: string | null,
  signal: AbortSignal,
  { api, serviceUrl, log }: FileSchemeOptions,
): Promise<Response> {
  const { data, response } = await api.GET("/files/{file_id}/view", {
    params: { path: { file_id: fileId }, query: { redirect: false } },
    signal,
  });
  if (!data) return new Response("File not accessible", { status: response.status });
  const { url } = data.data;
  const upstreamUrl = withoutQuery(url);
  if (!isFileSource(url, serviceUrl)) {
    log.warn("Inline file endpoint returned an unsupported URL", { fileId, upstreamUrl });
    return new Response("File URL is not fetchable", { status: 502 });
  }
  try {
    return passOn(await fetchFile(url, range, signal));
  } catch (error) {
    log.error("Failed to fetch file URL", { fileId, upstreamUrl, error });
    return new Response("Failed to fetch file URL", { status: 502 });
  }
}

function fetchFile(url: string, range: string | null, signal: AbortSignal): Promise<Response> {
  // Unpacked on the way, the bytes would no longer fit their length and range.
  const headers = { "accept-encoding": "identity", ...(range && { range }) };
  // A redirect could lead to where the address itself may not.
  return fetch(url, { headers, signal, redirect: "error" });
}

function passOn({ body, status, statusText, headers }: Response): Response {
  const passed = PASSED_HEADERS.flatMap((name): [string, string][] => {
    const value = headers.get(name);
    return value === null ? [] : [[name, value]];
  });
  return new Response(body, { status, statusText, headers: passed });
}

/** The query of a signed address is as good as a key to the file. */
function withoutQuery(address: string): string {
  if (!URL.canParse(address)) return "invalid-url";
  const { protocol, host, pathname } = new URL(address);
  return `${protocol}//${host}${pathname}`;
}
